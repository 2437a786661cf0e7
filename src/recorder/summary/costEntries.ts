import { roundTo } from '../../lib/format';
import { readNumber } from '../../lib/numbers';

/** What stands in the field while the cycles per day are determined automatically, in every language. */
export const AUTOMATIC = 'AT';

/** The readers of the cost fields give undefined for a text that is no entry; the field then returns to its value. */
export type EntryReader = (text: string) => number | undefined;

/** A whole number above 0. */
export const readWholeNumber: EntryReader = (text) => {
  const value = roundTo(readNumber(text) ?? 0, 0);
  return value > 0 ? value : undefined;
};

export const readWeeklyHours: EntryReader = (text) => {
  const value = readNumber(text) ?? 0;
  return value > 0 && value <= 80 ? value : undefined;
};

/** 0 asks for the automatic number. */
export const readCyclesPerDay: EntryReader = (text) => {
  const entry = text.trim().toUpperCase();
  return entry === '' || entry === AUTOMATIC ? 0 : readWholeNumber(text);
};
