import { isWithin, RANGES, type Range } from '../../db/ranges';
import { roundTo } from '../../lib/format';
import { readNumber } from '../../lib/numbers';

/** What stands in the field while the cycles per day are determined automatically, in every language. */
export const AUTOMATIC = 'AT';

/** The readers of the cost fields give undefined for a text that is no entry; the field then returns to its value. */
export type EntryReader = (text: string) => number | undefined;

const entryOf = (value: number, range: Range) => (value > 0 && isWithin(value, range) ? value : undefined);

const readWhole = (text: string, range: Range) => entryOf(roundTo(readNumber(text) ?? 0, 0), range);

export const readSalary: EntryReader = (text) => readWhole(text, RANGES.annualSalary);

export const readMultiplier: EntryReader = (text) => readWhole(text, RANGES.multiplier);

export const readWeeklyHours: EntryReader = (text) => entryOf(readNumber(text) ?? 0, RANGES.weeklyHours);

/** 0 asks for the automatic number. */
export const readCyclesPerDay: EntryReader = (text) => {
  const entry = text.trim().toUpperCase();
  return entry === '' || entry === AUTOMATIC ? 0 : readWhole(text, RANGES.cyclesPerDay);
};
