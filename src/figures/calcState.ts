import { isNumber, isRecord } from '../db/recordShape';
import {
  type CalcInputs,
  type CalcState,
  type EnteredFigures,
  type Investment,
  type KpiKey,
  STEP_TIME_UNITS,
  type StepTimeUnit,
  type TargetKpiRow,
} from '../db/types';
import { readJson, STORAGE_KEYS } from '../lib/storage';

const DEFAULT_TARGET_KPIS: readonly KpiKey[] = [
  'nwzz',
  'avgCycleTime',
  'minCycleTime',
  'maxCycleTime',
  'totalAssemblyTime',
  'avgStepTime',
  'cycleCount',
  'stepCount',
];

const defaultTargetKpis = (): TargetKpiRow[] => DEFAULT_TARGET_KPIS.map((key) => ({ key, value: 0, locked: false }));

const emptyInputs = (): CalcInputs => ({
  mitarbeiterProSchicht: 0,
  schichtenProTag: 0,
  arbeitstageProJahr: 0,
  bedarfProTag: 0,
  bruttoArbeitszeitMin: 0,
  pausenMin: 0,
  stoerungsanteilPct: 0,
  ruestanteilPct: 0,
  ausschussquotePct: 0,
  montageSchritte: [0, 0, 0, 0, 0],
  nwzzSec: 0,
});

/** What the calculator shows while nothing is stored. The order of the fields is that of the stored text. */
export const DEMO_CALC_STATE: CalcState = {
  ist: {
    mitarbeiterProSchicht: 3,
    schichtenProTag: 1,
    arbeitstageProJahr: 220,
    bedarfProTag: 100,
    bruttoArbeitszeitMin: 480,
    pausenMin: 30,
    stoerungsanteilPct: 13,
    ruestanteilPct: 3,
    ausschussquotePct: 2,
    montageSchritte: [18, 29, 18, 36, 8],
    nwzzSec: 95,
  },
  ziel: {
    mitarbeiterProSchicht: 2,
    schichtenProTag: 1,
    arbeitstageProJahr: 220,
    bedarfProTag: 120,
    bruttoArbeitszeitMin: 480,
    pausenMin: 30,
    stoerungsanteilPct: 3,
    ruestanteilPct: 1,
    ausschussquotePct: 1,
    montageSchritte: [5, 0, 15, 25, 0],
    nwzzSec: 43,
  },
  zielDatum: '',
  zielBeschreibung: '',
  zielKennzahlen: defaultTargetKpis(),
  personalkostenProJahr: 65000,
  urlaubstageProJahr: 30,
  krankenstandPct: 5,
  weitereEinsparungenProJahr: 5000,
  erwarteteAmortisationMonate: 12,
  investments: [
    { name: 'Vorrichtungen', betrag: 2500 },
    { name: 'Werkzeuge', betrag: 1200 },
    { name: 'Schulung', betrag: 800 },
  ],
};

export const EMPTY_CALC_STATE: CalcState = {
  ist: emptyInputs(),
  ziel: emptyInputs(),
  zielDatum: '',
  zielBeschreibung: '',
  zielKennzahlen: defaultTargetKpis(),
  personalkostenProJahr: 0,
  urlaubstageProJahr: 0,
  krankenstandPct: 0,
  weitereEinsparungenProJahr: 0,
  erwarteteAmortisationMonate: 0,
  investments: [],
};

const DEMO_TEXT = JSON.stringify(DEMO_CALC_STATE);

export function isDemoCalcState(state: CalcState): boolean {
  return JSON.stringify(state) === DEMO_TEXT;
}

/** Whether the figures are the demo's, but for those that a recording linked to it measured. */
export function holdsDemo({ linkedSessionId, ...state }: CalcState): boolean {
  if (!linkedSessionId) return isDemoCalcState(state);
  const { montageSchritte, nwzzSec, stoerungsanteilPct } = DEMO_CALC_STATE.ist;
  const noLists = { montageSchritteUnits: undefined, montageSchritteStepIds: undefined };
  const unmeasured = state.ist.montageSchritteStepIds && { montageSchritte, nwzzSec, stoerungsanteilPct, ...noLists };
  return isDemoCalcState({
    ...state,
    ist: { ...state.ist, ...unmeasured },
    ziel: { ...state.ziel, montageSchritte: DEMO_CALC_STATE.ziel.montageSchritte, ...noLists },
  });
}

/** The state without what nobody entered or measured: of the demo only what a recording linked to it measured is left. */
export function withoutDemo(state: CalcState): CalcState {
  if (!holdsDemo(state)) return state;
  const { linkedSessionId, ist } = state;
  if (!linkedSessionId) return EMPTY_CALC_STATE;
  const { montageSchritteStepIds, montageSchritte, nwzzSec, stoerungsanteilPct } = ist;
  const measured = montageSchritteStepIds && { montageSchritte, nwzzSec, stoerungsanteilPct, montageSchritteStepIds };
  return { ...EMPTY_CALC_STATE, ist: { ...EMPTY_CALC_STATE.ist, ...measured }, linkedSessionId };
}

/** What the linked session measured stays, but not the demo around it. */
export function unlinkSession(state: CalcState): CalcState {
  const { linkedSessionId: _, ...left } = state.ist.montageSchritteStepIds ? withoutDemo(state) : state;
  return left;
}

/** False where a 0 only fills the place of the figure. */
export function isEntered<T extends EnteredFigures>(figures: T | undefined, field: keyof T & string): boolean {
  return Boolean(figures?.[field] || figures?.enteredZeros?.includes(field));
}

/** Undefined leaves the figure open. */
export function withFigure<T extends EnteredFigures>(figures: T, field: keyof T & string, value: number | undefined): T {
  const zeros = (figures.enteredZeros ?? []).filter((other) => other !== field);
  return { ...figures, [field]: value ?? 0, enteredZeros: listOrNone(value === 0 ? [...zeros, field] : zeros) };
}

const listOrNone = (fields: string[]) => (fields.length > 0 ? fields : undefined);

type Fields = Record<string, unknown>;

/** Of the stored names those whose figure is 0. */
const soundZeros = (figures: object, stored: unknown) =>
  Array.isArray(stored) ? listOrNone([...new Set(stored)].filter((field) => (figures as Fields)[field] === 0)) : undefined;

const figureOr0 = (value: unknown): number => (isNumber(value) ? value : 0);

const sameKind = (value: unknown, model: unknown): boolean =>
  typeof model === 'number' ? isNumber(value) : Array.isArray(model) ? Array.isArray(value) : typeof value === typeof model;

/** The stored fields over the defaults, in the order of the defaults. A field of another kind than its default is damaged. */
function overlay<T extends object>(defaults: T, stored: unknown): T {
  const fields = isRecord(stored) ? stored : {};
  const sound = Object.entries(defaults).map(([key, model]) => [key, sameKind(fields[key], model) ? fields[key] : model]);
  return { ...defaults, ...fields, ...Object.fromEntries(sound) };
}

function mergeInputs(stored: unknown, defaults: CalcInputs): CalcInputs {
  const { montageSchritteUnits: units, montageSchritteStepIds: stepIds, enteredZeros, ...inputs } = overlay(defaults, stored);
  const merged: CalcInputs = {
    ...inputs,
    montageSchritte: inputs.montageSchritte.map(figureOr0),
    enteredZeros: soundZeros(inputs, enteredZeros),
  };
  if (Array.isArray(units)) {
    merged.montageSchritteUnits = units.map((unit: StepTimeUnit) => (STEP_TIME_UNITS.includes(unit) ? unit : 'sec'));
  }
  if (Array.isArray(stepIds)) merged.montageSchritteStepIds = stepIds.map((id) => (isNumber(id) ? id : null));
  return merged;
}

function soundInvestment({ name, betrag }: Fields): Investment {
  return { name: typeof name === 'string' ? name : '', betrag: figureOr0(betrag) };
}

function soundTargetKpi({ key, value, locked, linkedSessionId }: Fields): TargetKpiRow {
  const row: TargetKpiRow = { key: key as KpiKey, value: figureOr0(value), locked: locked === true };
  return isNumber(linkedSessionId) && linkedSessionId !== 0 ? { ...row, linkedSessionId } : row;
}

/** A whole state from one that was stored or came with a file: what it lacks or holds in a damaged form is the default's. */
export function mergeCalcState(stored: unknown, defaults: CalcState): CalcState {
  const { linkedSessionId, enteredZeros, ...fields } = overlay(defaults, stored);
  const { ist, ziel } = isRecord(stored) ? stored : {};
  const merged: CalcState = {
    ...fields,
    ist: mergeInputs(ist, defaults.ist),
    ziel: mergeInputs(ziel, defaults.ziel),
    zielKennzahlen: (fields.zielKennzahlen as unknown[])
      .filter(isRecord)
      .filter(({ key }) => typeof key === 'string')
      .map(soundTargetKpi),
    investments: (fields.investments as unknown[]).filter(isRecord).map(soundInvestment),
    enteredZeros: soundZeros(fields, enteredZeros),
  };
  return isNumber(linkedSessionId) && linkedSessionId !== 0 ? { ...merged, linkedSessionId } : merged;
}

/** The target's step times have no field: where they are nobody's own, they would count as savings unseen. */
export function withoutTargetSteps(state: CalcState): CalcState {
  return { ...state, ziel: { ...state.ziel, montageSchritte: state.ziel.montageSchritte.map(() => 0) } };
}

/** The calculator's working state as it is stored, made whole; undefined while none is stored that can be read. */
export function readCalcState(): CalcState | undefined {
  const stored = readJson(STORAGE_KEYS.calcState);
  return isRecord(stored) ? mergeCalcState(stored, DEMO_CALC_STATE) : undefined;
}
