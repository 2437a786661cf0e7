import type { StepTimeUnit } from '../db/types';
import { fixed, roundTo } from '../lib/format';

/** Seconds of one display unit. */
export const TIME_UNIT_FACTORS: Readonly<Record<StepTimeUnit, number>> = { sec: 1, min: 60, h: 3600, d: 86400 };

/** What stands where a figure can't be known yet. */
export const UNKNOWN = '—';

/** 64 → "64s", 150 → "2.5 Min"; the unit words are the same in every language. */
export function formatDuration(seconds: number | undefined): string {
  if (seconds === undefined) return UNKNOWN;
  if (seconds < 120) return `${fixed(seconds, 0)}s`;
  if (seconds < 120 * 60) return `${fixed(seconds / 60, 1)} Min`;
  if (seconds < 48 * 3600) return `${fixed(seconds / 3600, 1)} Std`;
  return `${fixed(seconds / 86400, 1)} Tage`;
}

export function formatFigure(value: number | undefined, decimals = 1): string {
  if (value === undefined) return UNKNOWN;
  return Number.isFinite(value) ? fixed(value, decimals) : '∞';
}

/** A plain number: whole for whole people, with decimals for part of a shift. */
export function formatEmployees(count: number | undefined): string {
  return count === undefined ? UNKNOWN : String(roundTo(count, 2));
}

/** An amount of money to the cent: points between thousands and a decimal comma, in every language. */
export function formatMoney(amount: number): string {
  // Adding 0 turns a negative zero into a plain one.
  return (roundTo(amount, 2) + 0).toLocaleString('de-DE');
}

/** The amount in whole euros, without its unit. */
export function formatEuros(amount: number): string {
  return formatMoney(roundTo(amount, 0));
}

/** "2025-03-01" → "1.3.2025". The text is a calendar day, so no time zone has a say in it. */
export function formatDay(day: string): string {
  const [, year, month, date] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(day) ?? [];
  return year ? `${Number(date)}.${Number(month)}.${year}` : day;
}

export function formatDateTime(time: number): string {
  return new Date(time).toLocaleString('de-DE');
}
