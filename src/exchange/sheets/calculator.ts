import type { CalcInputs, CalcState, EnteredFigures, Investment, KpiKey, TargetKpiRow } from '../../db/types';
import { EMPTY_CALC_STATE, isEntered, mergeCalcState, withFigure } from '../../figures/calcState';
import { investmentName } from '../../figures/investmentName';
import { kpiCatalog } from '../../figures/kpiCatalog';
import { type Cell, importText, numberIn, type Row, type Sheet, unitSecondsOf } from '../cells';
import { defaultInvestmentName, exportLabel, sheetLabel, type Translate } from '../labels';
import type { Meaning } from '../words';

/** A figure of each side in every row. */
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

/** The last five rows. */
const COST_ROWS = [
  ['calcPersonnelCost', 'Personalkosten/Jahr (€)', 'personalkostenProJahr'],
  ['calcVacationDays', 'Urlaubstage/Jahr', 'urlaubstageProJahr'],
  ['calcSickRate', 'Krankenstand (%)', 'krankenstandPct'],
  ['calcAdditionalSavings', 'Weitere Einsparungen/Jahr (€)', 'weitereEinsparungenProJahr'],
  ['calcAmortization', 'Amortisation (Monate)', 'erwarteteAmortisationMonate'],
] as const;

/** An empty cell says that there is no figure yet, and is read as none again. */
function toEntry<F extends string>(figures: Record<F, number> & EnteredFigures, field: F): Cell {
  return isEntered(figures, field) ? figures[field] : '';
}

export function buildCalculatorSheet(scenario: { state: CalcState }, translate?: Translate): Sheet {
  const state = mergeCalcState(scenario.state, EMPTY_CALC_STATE);
  const { ist, ziel } = state;
  const targetTimes = ziel.montageSchritte.some((time) => time > 0) ? ziel.montageSchritte.join(', ') : '';
  const label = (key: string, german: string) => exportLabel(translate, key, german);
  const shownName = (investment: Investment) => (translate ? investmentName(investment, translate) : investment.name).trim();
  const heading = (key: string, german: string): Cell[] => [label(key, german), '', ''];
  return {
    name: sheetLabel(translate, 'sheetCalculator'),
    rows: [
      [label('calcLabel', 'Kennzahl'), label('calcIst', 'IST'), label('calcZiel', 'ZIEL')],
      ...INPUT_ROWS.map(([key, german, field]) => [label(key, german), toEntry(ist, field), toEntry(ziel, field)]),
      [label('calcAssemblySteps', 'Montageschritte (s)'), ist.montageSchritte.join(', '), targetTimes],
      [],
      [label('calcTargetDate', 'Zieldatum'), state.zielDatum, ''],
      [label('calcTargetDescription', 'Zielbeschreibung'), state.zielBeschreibung, ''],
      [],
      heading('calcTargetKpis', 'Zielkennzahlen'),
      ...state.zielKennzahlen.map(({ key, value, locked }) => [`  ${key}`, value, locked ? 'locked' : '']),
      [],
      heading('calcInvestments', 'Investitionen'),
      [label('calcInvestmentName', 'Maßnahme'), label('calcInvestmentAmount', 'Betrag (€)'), ''],
      ...state.investments.map((one, i) => [shownName(one) || defaultInvestmentName(translate, i + 1), one.betrag, '']),
      [],
      ...COST_ROWS.map(([key, german, field]) => [label(key, german), toEntry(state, field), '']),
    ],
    widths: [30, 25, 25],
  };
}

const COST_LABELS = COST_ROWS.map(([key]) => key);
/** What stands above the lists, and the heading of the first one. */
const TOP_LABELS = [
  'calcLabel',
  ...INPUT_ROWS.map(([key]) => key),
  'calcAssemblySteps',
  'calcTargetDate',
  'calcTargetDescription',
  'calcTargetKpis',
] as const;
const LABELS = [...TOP_LABELS, ...COST_LABELS] as const;
type Label = (typeof LABELS)[number];
type LabelOf = (row: Row) => Label | undefined;

/** The state of the sheet, linked to no session yet; undefined when the sheet has too few rows to be one. */
export function readCalculatorRows(rows: readonly Row[] | undefined, meaning: Meaning): CalcState | undefined {
  if (!rows || rows.length <= INPUT_ROWS.length + 1) return undefined;
  const labelOf = labelsIn(rows, meaning);
  const heading = investmentHeading(rows, meaning, labelOf);
  const above = rows.slice(0, heading).filter((row) => !isBlank(row) && !isTargetKpi(row));
  const { investments, costs, rest } = splitBelow(rows.slice(heading + 1), labelOf);

  const figures = rowsByLabel(above, TOP_LABELS, labelOf);
  const costFigures = rowsByLabel(costs, COST_LABELS, labelOf, [...rest, ...investments, ...above]);
  const costRows = [...costFigures.values()];
  const zielKennzahlen = rows.slice(0, heading).filter(isTargetKpi).flatMap(readTargetKpi);
  const state = mergeCalcState(
    {
      ist: readInputs(figures, 1),
      ziel: readInputs(figures, 2),
      zielDatum: importText(figures.get('calcTargetDate')?.[1]),
      zielBeschreibung: importText(figures.get('calcTargetDescription')?.[1], 1000),
      ...(zielKennzahlen.length > 0 && { zielKennzahlen }),
      investments: investments.filter((row) => !costRows.includes(row)).flatMap(readInvestment),
    },
    EMPTY_CALC_STATE,
  );
  return COST_ROWS.reduce((read, [key, , field]) => withFigure(read, field, numberIn(costFigures.get(key)?.[1])), state);
}

function readInputs(rows: ReadonlyMap<Label, Row>, column: number): CalcInputs {
  const steps = String(rows.get('calcAssemblySteps')?.[column] ?? '');
  return INPUT_ROWS.reduce(
    (read, [key, , field]) => withFigure(read, field, numberIn(rows.get(key)?.[column], unitSecondsOf(field))),
    { ...EMPTY_CALC_STATE.ist, montageSchritte: readTimes(steps) },
  );
}

/** "12.5, 13"; beside semicolons a comma within a number is its decimal sign: "12,5; 13". */
function readTimes(text: string): number[] {
  const times = (text.includes(';') ? text.replace(/,(?=\d)/g, '.') : text).split(/[,;]/);
  return times.map((time) => Number.parseFloat(time)).filter(Number.isFinite);
}

/** "Pausen (alt)" beside "Pausen (min)" is somebody's own row. */
function labelsIn(rows: readonly Row[], meaning: Meaning): LabelOf {
  const exact = new Map(rows.map((row) => [row, meaning(row[0], '', LABELS, true)]));
  const taken = new Set(exact.values());
  const free = LABELS.filter((label) => !taken.has(label));
  const labels = new Map([...exact].map(([row, label]) => [row, label ?? meaning(row[0], '', free)]));
  return (row) => labels.get(row);
}

const isBlank = (row: Row) => !row.some((cell) => importText(cell));

/** A target key figure stands under its key, in every language. */
const isTargetKpi = ([label]: Row) => kpiCatalog.some(({ key }) => key === importText(label));

/** Under whatever heading, the investments are the list behind that of the target key figures. */
function investmentHeading(rows: readonly Row[], meaning: Meaning, labelOf: LabelOf): number {
  const heads = rows.map((row) => importText(row[0]) && numberIn(row[1]) === undefined);
  const known = rows.findIndex(([label], i) => heads[i] && meaning(label, '', ['calcInvestments', 'calcInvestmentName']));
  if (known >= 0) return known;
  const kpis = rows.findIndex(isTargetKpi);
  const changed = rows.findIndex((row, i) => i > kpis && kpis >= 0 && heads[i] && !isTargetKpi(row) && !labelOf(row));
  return changed >= 0 ? changed : rows.length;
}

/** The investments reach to the rows with the labels of the costs, whatever blank rows part them, or else to the first blank one. */
function splitBelow(rows: readonly Row[], labelOf: LabelOf) {
  const blocks: Row[][] = [[]];
  for (const row of rows) {
    if (!isBlank(row)) blocks.at(-1)?.push(row);
    else if (blocks.at(-1)?.length) blocks.push([]);
  }
  const known = blocks.map((block) => COST_LABELS.filter((label) => block.some((row) => labelOf(row) === label)).length);
  const most = Math.max(...known);
  const place = most > 0 ? known.indexOf(most) : 1;
  return {
    investments: blocks.slice(0, Math.max(1, place)).flat(),
    costs: blocks[place] ?? [],
    rest: blocks.slice(place + 1).flat(),
  };
}

/**
 * The first row under each of these labels, which `others` may hold, too. A label that was changed by hand says nothing, but where
 * as many of them as are missing stand between two others, their rows are in their places.
 */
function rowsByLabel<K extends Label>(
  rows: readonly Row[],
  labels: readonly K[],
  labelOf: LabelOf,
  others: readonly Row[] = [],
): Map<K, Row> {
  const found = new Map<K, Row>();
  let missing: K[] = [];
  let start = 0;
  const takePlaces = (end: number) => {
    const changed = rows.slice(start, end).filter((row) => !labelOf(row));
    if (changed.length === missing.length) for (const [i, row] of changed.entries()) found.set(missing[i] as K, row);
    missing = [];
    start = end + 1;
  };
  for (const label of labels) {
    const place = rows.findIndex((row) => labelOf(row) === label);
    const row = rows[place] ?? others.find((other) => labelOf(other) === label);
    if (row) found.set(label, row);
    else missing.push(label);
    if (place >= 0) takePlaces(place);
  }
  takePlaces(rows.length);
  return found;
}

function readTargetKpi([label, figure, lock]: Row): TargetKpiRow[] {
  const key = importText(label) as KpiKey;
  const value = numberIn(figure);
  return key && value !== undefined ? [{ key, value, locked: importText(lock).toLowerCase() === 'locked' }] : [];
}

function readInvestment([label, amount]: Row): Investment[] {
  const name = importText(label);
  const betrag = numberIn(amount);
  return name && betrag !== undefined ? [{ name, betrag }] : [];
}
