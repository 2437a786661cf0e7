import type { CalcInputs, CalcState, Investment, KpiKey, TargetKpiRow } from '../../db/types';
import { EMPTY_CALC_STATE, mergeCalcState } from '../../figures/calcState';
import { type Cell, importText, numberIn, type Row, type Sheet } from '../cells';
import { defaultInvestmentName, EXPORT_LABEL_DEFAULTS, exportLabel, type Translate } from '../labels';

export const CALCULATOR_SHEET_NAMES = ['Rechner', 'Calculator'];

/** The rows 2 to 11: a figure of each side. */
const INPUT_ROWS = [
  ['calcEmployeesPerShift', 'Mitarbeiter/Schicht', 'mitarbeiterProSchicht'],
  ['calcShiftsPerDay', 'Schichten/Tag', 'schichtenProTag'],
  ['calcWorkDaysPerYear', 'Arbeitstage/Jahr', 'arbeitstageProJahr'],
  ['calcDemandPerDay', 'Bedarf/Tag', 'bedarfProTag'],
  ['calcGrossWorkTime', 'Brutto-Arbeitszeit (min)', 'bruttoArbeitszeitMin'],
  ['calcBreaks', 'Pausen (min)', 'pausenMin'],
  ['calcDisturbance', 'Störungsanteil (%)', 'stoerungsanteilPct'],
  ['calcSetup', 'Rüstanteil (%)', 'ruestanteilPct'],
  ['calcScrap', 'Ausschussquote (%)', 'ausschussquotePct'],
  ['calcNwzz', 'NWZZ (s)', 'nwzzSec'],
] as const;
const STEPS_ROW = INPUT_ROWS.length + 1;
const TARGET_DATE_ROW = STEPS_ROW + 2;
const TARGET_DESCRIPTION_ROW = STEPS_ROW + 3;
const FIRST_LIST_ROW = STEPS_ROW + 4;

/** The last five rows: label, the words that tell them on the way back, field. */
const COST_ROWS = [
  ['calcPersonnelCost', 'Personalkosten/Jahr (€)', /personalkosten|personnel cost/, 'personalkostenProJahr'],
  ['calcVacationDays', 'Urlaubstage/Jahr', /urlaubstage|vacation/, 'urlaubstageProJahr'],
  ['calcSickRate', 'Krankenstand (%)', /krankenstand|sick/, 'krankenstandPct'],
  ['calcAdditionalSavings', 'Weitere Einsparungen/Jahr (€)', /einsparungen|savings/, 'weitereEinsparungenProJahr'],
  ['calcAmortization', 'Amortisation (Monate)', /amortisation|amortization/, 'erwarteteAmortisationMonate'],
] as const;

export function buildCalculatorSheet(scenario: { state: CalcState }, translate?: Translate): Sheet {
  const state = mergeCalcState(scenario.state, EMPTY_CALC_STATE);
  const { ist, ziel } = state;
  const label = (key: string, german: string) => exportLabel(translate, key, german);
  const heading = (key: string, german: string): Cell[] => [label(key, german), '', ''];
  return {
    name: label('sheetCalculator', EXPORT_LABEL_DEFAULTS.sheetCalculator),
    rows: [
      [label('calcLabel', 'Kennzahl'), label('calcIst', 'IST'), label('calcZiel', 'ZIEL')],
      ...INPUT_ROWS.map(([key, german, field]) => [label(key, german), ist[field], ziel[field]]),
      [label('calcAssemblySteps', 'Montageschritte (s)'), ist.montageSchritte.join(', '), ziel.montageSchritte.join(', ')],
      [],
      [label('calcTargetDate', 'Zieldatum'), state.zielDatum, ''],
      [label('calcTargetDescription', 'Zielbeschreibung'), state.zielBeschreibung, ''],
      [],
      heading('calcTargetKpis', 'Zielkennzahlen'),
      ...state.zielKennzahlen.map(({ key, value, locked }) => [`  ${key}`, value, locked ? 'locked' : '']),
      [],
      heading('calcInvestments', 'Investitionen'),
      [label('calcInvestmentName', 'Maßnahme'), label('calcInvestmentAmount', 'Betrag (€)'), ''],
      ...state.investments.map(({ name, betrag }, i) => [name.trim() || defaultInvestmentName(translate, i + 1), betrag, '']),
      [],
      ...COST_ROWS.map(([key, german, , field]) => [label(key, german), state[field], '']),
    ],
    widths: [30, 25, 25],
  };
}

/** The state of the sheet, linked to no session yet; undefined when the sheet has too few rows to be one. */
export function readCalculatorRows(rows: readonly Row[] | undefined): CalcState | undefined {
  if (!rows || rows.length <= STEPS_ROW) return undefined;
  const zielKennzahlen = readList(rows, /zielkennzahl|target kpi/, readTargetKpi);
  return mergeCalcState(
    {
      ist: readInputs(rows, 1),
      ziel: readInputs(rows, 2),
      zielDatum: importText(rows[TARGET_DATE_ROW]?.[1]),
      zielBeschreibung: importText(rows[TARGET_DESCRIPTION_ROW]?.[1], 1000),
      ...(zielKennzahlen.length > 0 && { zielKennzahlen }),
      investments: readList(rows, /investition|investment/, readInvestment),
      ...readCosts(rows.slice(-6)),
    },
    EMPTY_CALC_STATE,
  );
}

function readInputs(rows: readonly Row[], column: number): CalcInputs {
  const figures = INPUT_ROWS.map(([, , field], i) => [field, numberIn(rows[i + 1]?.[column]) ?? 0]);
  const steps = String(rows[STEPS_ROW]?.[column] ?? '').split(/[,;]/);
  const montageSchritte = steps.map((step) => Number.parseFloat(step)).filter(Number.isFinite);
  return { ...Object.fromEntries(figures), montageSchritte };
}

const HEADINGS = /zielkennzahl|target kpi|investition|investment/;

function lowerCased(cell: Row[number]): string {
  return String(cell ?? '')
    .trim()
    .toLowerCase();
}

/** A heading stands alone in its row: an investment may well be named after one. */
function isHeading([label, value]: Row, words: RegExp): boolean {
  return words.test(lowerCased(label)) && lowerCased(value) === '';
}

/** What stands below the heading, up to the next one or a row without label and value. */
function readList<T>(rows: readonly Row[], words: RegExp, read: (row: Row) => T[]): T[] {
  const entries: T[] = [];
  let inside = false;
  for (const row of rows.slice(FIRST_LIST_ROW)) {
    if (isHeading(row, HEADINGS)) inside = isHeading(row, words);
    else if (lowerCased(row[0]) === '' && lowerCased(row[1]) === '') inside = false;
    else if (inside) entries.push(...read(row));
  }
  return entries;
}

function readTargetKpi([label, figure, lock]: Row): TargetKpiRow[] {
  const key = importText(label) as KpiKey;
  const value = numberIn(figure);
  return key && value !== undefined ? [{ key, value, locked: lowerCased(lock) === 'locked' }] : [];
}

function readInvestment([label, amount]: Row): Investment[] {
  const name = importText(label);
  const betrag = numberIn(amount);
  return name && betrag !== undefined ? [{ name, betrag }] : [];
}

function readCosts(rows: readonly Row[]): Partial<CalcState> {
  const costs = rows.flatMap(([label, figure]) => {
    const field = COST_ROWS.find(([, , words]) => words.test(lowerCased(label)))?.[3];
    const value = numberIn(figure);
    return field && value !== undefined ? [[field, value]] : [];
  });
  return Object.fromEntries(costs);
}
