import type { CalcInputs, CalcState, EnteredFigures, Investment, KpiKey, TargetKpiRow } from '../../db/types';
import { EMPTY_CALC_STATE, isEntered, mergeCalcState, withFigure } from '../../figures/calcState';
import { investmentName } from '../../figures/investmentName';
import { type Cell, importText, numberIn, type Row, type Sheet, unitSecondsOf } from '../cells';
import { defaultInvestmentName, exportLabel, sheetLabel, type Translate } from '../labels';
import type { Meaning } from '../words';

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

const TOP_LABELS = [...INPUT_ROWS.map(([key]) => key), 'calcAssemblySteps', 'calcTargetDate', 'calcTargetDescription'] as const;
const COST_LABELS = COST_ROWS.map(([key]) => key);

/** The state of the sheet, linked to no session yet; undefined when the sheet has too few rows to be one. */
export function readCalculatorRows(rows: readonly Row[] | undefined, meaning: Meaning): CalcState | undefined {
  if (!rows || rows.length <= STEPS_ROW) return undefined;
  const { top, calcTargetKpis, calcInvestments, rest } = readSections(rows, meaning);
  const labelled = rowsByLabel(top, TOP_LABELS, meaning);
  const known = new Set<Row | undefined>(labelled.values());
  // A row whose label was changed by hand is still found by its place, unless another one has moved there.
  const rowAt = (place: number) => (known.has(rows[place]) ? undefined : rows[place]);
  const cellAt: CellAt = (key, place, column) => (labelled.get(key) ?? rowAt(place))?.[column];
  // Below the lists the first row of a label counts. Without a blank row before them the costs end the investments.
  const costs = rowsByLabel([...top, ...calcInvestments, ...rest.toReversed()], COST_LABELS, meaning);
  const costRows = [...costs.values()];
  const zielKennzahlen = calcTargetKpis.flatMap(readTargetKpi);
  const state = mergeCalcState(
    {
      ist: readInputs(cellAt, 1),
      ziel: readInputs(cellAt, 2),
      zielDatum: importText(cellAt('calcTargetDate', TARGET_DATE_ROW, 1)),
      zielBeschreibung: importText(cellAt('calcTargetDescription', TARGET_DESCRIPTION_ROW, 1), 1000),
      ...(zielKennzahlen.length > 0 && { zielKennzahlen }),
      investments: calcInvestments.filter((row) => !costRows.includes(row)).flatMap(readInvestment),
    },
    EMPTY_CALC_STATE,
  );
  return COST_ROWS.reduce((read, [key, , field]) => withFigure(read, field, numberIn(costs.get(key)?.[1])), state);
}

type CellAt = (key: (typeof TOP_LABELS)[number], place: number, column: number) => Row[number];

function readInputs(cellAt: CellAt, column: number): CalcInputs {
  const steps = String(cellAt('calcAssemblySteps', STEPS_ROW, column) ?? '');
  return INPUT_ROWS.reduce(
    (read, [key, , field], i) => withFigure(read, field, numberIn(cellAt(key, i + 1, column), unitSecondsOf(field))),
    { ...EMPTY_CALC_STATE.ist, montageSchritte: readTimes(steps) },
  );
}

/** "12.5, 13"; beside semicolons a comma within a number is its decimal sign: "12,5; 13". */
function readTimes(text: string): number[] {
  const times = (text.includes(';') ? text.replace(/,(?=\d)/g, '.') : text).split(/[,;]/);
  return times.map((time) => Number.parseFloat(time)).filter(Number.isFinite);
}

/** A list reaches from its heading, which stands alone in its row, to the next blank row. */
function readSections(rows: readonly Row[], meaning: Meaning) {
  const sections = { top: [] as Row[], calcTargetKpis: [] as Row[], calcInvestments: [] as Row[], rest: [] as Row[] };
  let section: keyof typeof sections = 'top';
  for (const row of rows) {
    const [label, value] = row.map((cell) => importText(cell));
    const heading = value ? undefined : meaning(label, '', ['calcTargetKpis', 'calcInvestments']);
    if (heading) section = heading;
    else if (label || value) sections[section].push(row);
    else if (section !== 'top') section = 'rest';
  }
  return sections;
}

/** Of several rows with one label the last counts. */
function rowsByLabel<K extends string>(rows: readonly Row[], labels: readonly K[], meaning: Meaning): Map<K, Row> {
  const found = new Map<K, Row>();
  for (const row of rows) {
    const label = meaning(row[0], '', labels);
    if (label) found.set(label, row);
  }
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
