import { expect, test } from 'vitest';
import { EMPTY_CALC_STATE, withFigure } from '../../figures/calcState';
import { SHEET_TEXTS } from '../../i18n/sheetTexts';
import { meaningIn } from '../words';
import { buildCalculatorSheet, readCalculatorRows } from './calculator';

test('a target that is not entered yet leaves its cells empty, one of 0 does not, and both come back as they were', () => {
  const ist = { ...EMPTY_CALC_STATE.ist, bedarfProTag: 80, montageSchritte: [12, 0] };
  const ziel = withFigure({ ...EMPTY_CALC_STATE.ziel, schichtenProTag: 2, montageSchritte: [] }, 'ruestanteilPct', 0);
  const state = withFigure({ ...EMPTY_CALC_STATE, ist, ziel }, 'krankenstandPct', 0);
  const { rows } = buildCalculatorSheet({ state });
  expect(rows.slice(1, 12).map(([, , target]) => target)).toEqual(['', 2, '', '', '', '', '', 0, '', '', '']);
  expect(readCalculatorRows(rows, meaningIn(new Map([['Rechner', rows]]), SHEET_TEXTS))).toEqual(state);
});

test('figures typed by hand count as they are meant: times, decimal commas, another currency', () => {
  const rows = [
    ['Kennzahl', 'IST', 'ZIEL'],
    ...['', '', '', ''].map((label) => [label]),
    ['Brutto-Arbeitszeit (min)', '8:00:00', 450],
    ['Pausen', '0:30:00', '22,5'],
    ...['', '', '', ''].map((label) => [label]),
    ['Montageschritte (s)', '12,5; 13', '12, 13.5'],
    [],
    ['Personalkosten (CHF)', '65 000,50'],
  ];
  const state = readCalculatorRows(rows, meaningIn(new Map([['Rechner', rows]]), SHEET_TEXTS));
  expect(state?.ist).toMatchObject({ bruttoArbeitszeitMin: 480, pausenMin: 30, montageSchritte: [12.5, 13] });
  expect(state?.ziel).toMatchObject({ bruttoArbeitszeitMin: 450, pausenMin: 22.5, montageSchritte: [12, 13.5] });
  expect(state?.personalkostenProJahr).toBe(65_000.5);
});

test('a deleted row leaves its figure empty and all others where they belong', () => {
  const ist = { ...EMPTY_CALC_STATE.ist, pausenMin: 30, stoerungsanteilPct: 5, ruestanteilPct: 6 };
  const { rows } = buildCalculatorSheet({ state: { ...EMPTY_CALC_STATE, ist, zielDatum: '2026-05-01', zielBeschreibung: 'x' } });
  const left = rows.filter(([label]) => label !== 'Pausen (min)' && label !== 'Zieldatum');
  const state = readCalculatorRows(left, meaningIn(new Map([['Rechner', left]]), SHEET_TEXTS));
  expect(state).toMatchObject({ ist: { ...ist, pausenMin: 0 }, zielDatum: '', zielBeschreibung: 'x' });
});
