import { twoDigits } from './format';

/** The days that a date field takes. Without an end, browsers let people type years of six digits. */
export const DAYS_TO_CHOOSE = { min: '1000-01-01', max: '9999-12-31' };

/** The calendar day where the device stands, YYYY-MM-DD. */
export function localDateKey(date = new Date()): string {
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

/** The UTC calendar day, YYYY-MM-DD; names of files carry it. */
export function utcDay(date = new Date()): string {
  return date.toISOString().slice(0, 10);
}
