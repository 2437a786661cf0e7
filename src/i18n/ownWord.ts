import i18next from 'i18next';

/** A word that is German in the code. All other languages say it in their own, with the text of this key. */
export function ownWord(german: string, key: string): string {
  const { language = 'de' } = i18next;
  return language === 'de' ? german : i18next.t(key, { defaultValue: german });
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
