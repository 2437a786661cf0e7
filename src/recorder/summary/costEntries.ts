import { isWithin, RANGES, type Range } from '../../db/ranges';
import { readNumber } from '../../lib/numbers';

/** What stands in the field while the cycles per day are determined automatically, in every language. */
export const AUTOMATIC = 'AT';

/** The readers of the cost fields give undefined for a text that is no entry; the field then returns to its value. */
export type EntryReader = (text: string) => number | undefined;

const readerWithin =
  (range: Range): EntryReader =>
  (text) => {
    const value = readNumber(text) ?? 0;
    return value > 0 && isWithin(value, range) ? value : undefined;
  };

export const readSalary = readerWithin(RANGES.annualSalary);
export const readMultiplier = readerWithin(RANGES.multiplier);
export const readWeeklyHours = readerWithin(RANGES.weeklyHours);
const readCycleCount = readerWithin(RANGES.cyclesPerDay);

/** 0 asks for the automatic number. */
export const readCyclesPerDay: EntryReader = (text) =>
  ['', AUTOMATIC].includes(text.trim().toUpperCase()) ? 0 : readCycleCount(text);
