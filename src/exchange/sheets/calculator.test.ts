import { describe, expect, test } from 'vitest';
import type { CalcState } from '../../db/types';
import { EMPTY_CALC_STATE, withFigure } from '../../figures/calcState';
import { SHEET_TEXTS } from '../../i18n/sheetTexts';
import type { Row } from '../cells';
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

describe('a sheet that was changed by hand', () => {
  const figures = (first: number) => ({
    mitarbeiterProSchicht: first,
    schichtenProTag: first + 1,
    arbeitstageProJahr: first + 2,
    bedarfProTag: first + 3,
    bruttoArbeitszeitMin: first + 4,
    pausenMin: first + 5,
    stoerungsanteilPct: first + 6,
    ruestanteilPct: first + 7,
    ausschussquotePct: first + 8,
    montageSchritte: [first + 9],
    nwzzSec: first + 10,
  });
  const state: CalcState = {
    ist: figures(20),
    ziel: figures(40),
    zielDatum: '2027-05-01',
    zielBeschreibung: 'x',
    zielKennzahlen: [{ key: 'oee', value: 85, locked: true }],
    personalkostenProJahr: 60_000,
    urlaubstageProJahr: 30,
    krankenstandPct: 5,
    weitereEinsparungenProJahr: 900,
    erwarteteAmortisationMonate: 12,
    investments: [
      { name: 'Greifer', betrag: 2500 },
      { name: 'Setup', betrag: 800 },
    ],
  };
  const { rows } = buildCalculatorSheet({ state });
  const read = (changed: Row[]) => readCalculatorRows(changed, meaningIn(new Map([['Rechner', changed]]), SHEET_TEXTS));
  const relabelled = (change: (label: string) => string) =>
    rows.map(
      ([label = '', ...cells], i) =>
        (/^( {2}|Greifer|Setup|$)/.test(`${label}`) ? rows[i] : [change(`${label}`), ...cells]) as Row,
    );
  const renamed = (names: Record<string, string>) => relabelled((label) => names[label] ?? label);
  const at = (label: string) => rows.findIndex((row) => row[0] === label);

  test.each([
    ['a year behind a heading', renamed({ Investitionen: 'Investitionen 2027' })],
    ['a year behind every label', relabelled((label) => `${label} 2027`)],
    ['a colon behind every label', relabelled((label) => `${label}:`)],
    ['labels in a language of its own', relabelled((label) => `q${label.length}`)],
    ['other words for some', renamed({ Zielkennzahlen: 'KPI', 'Pausen (min)': 'Rast', 'Personalkosten/Jahr (€)': 'Lohn' })],
    [
      'rows for other years',
      rows.flatMap((row) => (/^\w+\//.test(`${row[0]}`) ? [['Bedarf 2028', 1, 2], row, ['Bedarf (alt)', 3]] : [row])),
    ],
    ['a blank row more in every list', [3, 14, 17, 21, 25].reduceRight((all, i) => all.toSpliced(i, 0, []), rows as Row[])],
    ['no blank rows', rows.filter(({ length }) => length > 0)],
    [
      'rows in another order',
      [rows[0] ?? [], ...rows.slice(1, 12).reverse(), ...rows.slice(12, -5), ...rows.slice(-5).reverse()],
    ],
  ])('brings every figure back from %s', (_, changed) => {
    expect(read(changed)).toEqual(state);
  });

  test('leaves a figure open where the row beside a deleted one has another label, too', () => {
    const ist = { ...state.ist, pausenMin: 0, stoerungsanteilPct: 0 };
    const ziel = { ...state.ziel, pausenMin: 0, stoerungsanteilPct: 0 };
    const left = renamed({ 'Störungsanteil (%)': 'Stillstand' }).toSpliced(at('Pausen (min)'), 1);
    expect(read(left)).toEqual({ ...state, ist, ziel });
  });
});
