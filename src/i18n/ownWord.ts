import i18next from 'i18next';
import { isBuiltIn } from './languages';

/** A word that German and English share. All other languages say it in their own, with the text of this key. */
export function ownWord(word: string, key: string): string {
  const { language } = i18next;
  return !language || isBuiltIn(language) ? word : i18next.t(key, { defaultValue: word });
}

const UNITS: Record<string, string | undefined> = {
  Stk: 'calculator:calc.units.pieces',
  'Stk/MA': 'calculator:calc.units.piecesPerEmployee',
};

/** A unit as it reads here. Those of time, money and shares are the same everywhere. */
export function ownUnit(unit: string): string {
  const key = UNITS[unit];
  return key ? ownWord(unit, key) : unit;
}

/** What a chart or a table calls the actual and the target state. */
export const sideName = (side: 'ist' | 'ziel') =>
  side === 'ist' ? ownWord('IST', 'session:dashboard.colIst') : ownWord('ZIEL', 'session:dashboard.colZiel');

/** What follows an amount for each year. */
export const eurosPerYear = () => ownWord('€/a', 'recording:summaryTable.annualSalaryUnit');
