/** What stands in the field while the cycles per day are determined automatically, in every language. */
export const AUTOMATIC = 'AT';

/** The readers of the cost fields give undefined for a text that is no entry; the field then returns to its value. */
export type EntryReader = (text: string) => number | undefined;

/** A whole number above 0; everything that isn't a digit is ignored, so that "65.000 €" is 65000. */
export const readWholeNumber: EntryReader = (text) => {
  const value = Number(text.replace(/\D/g, ''));
  return value > 0 && Number.isFinite(value) ? value : undefined;
};

export const readWeeklyHours: EntryReader = (text) => {
  const value = Number.parseFloat(text.replace(',', '.'));
  return value > 0 && value <= 80 ? value : undefined;
};

/** 0 asks for the automatic number. */
export const readCyclesPerDay: EntryReader = (text) => {
  const entry = text.trim().toUpperCase();
  return entry === '' || entry === AUTOMATIC ? 0 : readWholeNumber(text);
};
