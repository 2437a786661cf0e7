import type { CalcInputs, CalcState, Investment, Step, StepTimeUnit, TargetKpiRow } from '../db/types';
import { withFigure, withoutDemo } from '../figures/calcState';
import { deriveCalcInputs } from '../figures/cycles';
import { hasCurrentRecording, latestTimes } from '../figures/recordings';
import { clampNumber } from '../lib/format';
import { withItem } from '../lib/list';
import { stripTags } from '../lib/text';

export type CalcEdit = (state: CalcState) => CalcState;
export type Side = 'ist' | 'ziel';
export type InputField = Exclude<keyof CalcInputs, `montageSchritte${string}` | 'enteredZeros'>;
/** The figures that both sides share. */
export type SharedField =
  | 'personalkostenProJahr'
  | 'urlaubstageProJahr'
  | 'krankenstandPct'
  | 'weitereEinsparungenProJahr'
  | 'erwarteteAmortisationMonate';

export const MAX_STEPS = 10;
export const TARGET_DESCRIPTION_LENGTH = 1000;
const INVESTMENT_NAME_LENGTH = 100;

/**
 * What somebody enters or measures. The first entry takes the place of the whole demo, even where it is the figure that
 * the demo shows: the next entry would take it away with the demo.
 */
function entry(change: CalcEdit): CalcEdit {
  return (state) => change(withoutDemo(state));
}

/** An emptied field gives undefined, which is no 0. */
export function setField(side: Side, field: InputField, value: number | undefined): CalcEdit {
  return entry((state) => ({ ...state, [side]: withFigure(state[side], field, value) }));
}

export function setShared(field: SharedField, value: number | undefined): CalcEdit {
  return entry((state) => withFigure(state, field, value));
}

export function setTargetDate(day: string): CalcEdit {
  return entry((state) => ({ ...state, zielDatum: day }));
}

export function setTargetDescription(text: string): CalcEdit {
  return entry((state) => ({ ...state, zielBeschreibung: stripTags(text, TARGET_DESCRIPTION_LENGTH) }));
}

export function setTargetKpis(update: (rows: TargetKpiRow[]) => TargetKpiRow[]): CalcEdit {
  return entry((state) => ({ ...state, zielKennzahlen: update(state.zielKennzahlen) }));
}

/** A session that a target key figure is linked to has measured a new shortest cycle. Its row tells that it was taken over. */
export function takeTargetNwzz(seconds: number): CalcEdit {
  return entry((state) => ({
    ...state,
    ziel: { ...state.ziel, nwzzSec: seconds },
    zielKennzahlen: state.zielKennzahlen.map((row) => (row.key === 'nwzz' ? { ...row, value: seconds } : row)),
  }));
}

/** Cuts or fills up to exactly this many elements. */
function resized<T>(list: readonly T[], length: number, filler: T): T[] {
  return Array.from({ length }, (_, index) => list[index] ?? filler);
}

/** One unit for each step: a linked session changes the number of steps and leaves the stored units as they are. */
const unitsOf = ({ montageSchritte, montageSchritteUnits }: CalcInputs): StepTimeUnit[] =>
  resized(montageSchritteUnits ?? [], montageSchritte.length, 'sec');

export function setMontage(step: number, seconds: number): CalcEdit {
  return entry((state) => ({
    ...state,
    ist: { ...state.ist, montageSchritte: withItem(state.ist.montageSchritte, step, seconds, 0) },
  }));
}

export function setMontageUnit(step: number, unit: StepTimeUnit): CalcEdit {
  return entry((state) => ({
    ...state,
    ist: { ...state.ist, montageSchritteUnits: withItem(unitsOf(state.ist), step, unit, 'sec') },
  }));
}

/** `earlier` is what the list held in the state from before, where one is given. */
type ListChange = <T>(list: readonly T[], filler: T, earlier: readonly T[]) => T[];

/** Changes every list of a side that has one entry for each step. */
function withSteps(inputs: CalcInputs, change: ListChange, before = inputs): CalcInputs {
  const { montageSchritteStepIds: stepIds } = inputs;
  return {
    ...inputs,
    montageSchritte: change(inputs.montageSchritte, 0, before.montageSchritte),
    montageSchritteUnits: change(unitsOf(inputs), 'sec', unitsOf(before)),
    ...(stepIds && { montageSchritteStepIds: change(stepIds, null, before.montageSchritteStepIds ?? []) }),
  };
}

/** The step lists of both sides change together. That is no entry: the demo keeps its figures. */
function onBothSides(state: CalcState, change: ListChange, before = state): CalcState {
  return { ...state, ist: withSteps(state.ist, change, before.ist), ziel: withSteps(state.ziel, change, before.ziel) };
}

export const addMontageSchritt: CalcEdit = (state) =>
  state.ist.montageSchritte.length >= MAX_STEPS ? state : onBothSides(state, (list, filler) => [...list, filler]);

export function setMontageCount(count: number): CalcEdit {
  const length = clampNumber(count, 1, MAX_STEPS);
  return (state) => onBothSides(state, (list, filler) => resized(list, length, filler));
}

export function removeMontageSchritt(step: number): CalcEdit {
  return (state) => onBothSides(state, (list) => list.filter((_, index) => index !== step));
}

/** Puts a removed step, as both sides held it before, into this place. */
export function putBackMontageSchritt(place: number, step: number, before: CalcState): CalcEdit {
  return (state) => onBothSides(state, (list, filler, earlier) => list.toSpliced(place, 0, earlier[step] ?? filler), before);
}

/** Puts all steps back as both sides held them before. */
export function putBackMontage(before: CalcState): CalcEdit {
  const stepsOf = ({ montageSchritte, montageSchritteUnits, montageSchritteStepIds }: CalcInputs) => ({
    montageSchritte,
    montageSchritteUnits,
    montageSchritteStepIds,
  });
  return (state) => ({
    ...state,
    ist: { ...state.ist, ...stepsOf(before.ist) },
    ziel: { ...state.ziel, ...stepsOf(before.ziel) },
  });
}

const EMPTY_INVESTMENT: Investment = { name: '', betrag: 0 };

function setInvestment(row: number, changes: Partial<Investment>): CalcEdit {
  return entry((state) => {
    const investment = { ...EMPTY_INVESTMENT, ...state.investments[row], ...changes };
    return { ...state, investments: withItem(state.investments, row, investment, EMPTY_INVESTMENT) };
  });
}

export function setInvestmentName(row: number, text: string): CalcEdit {
  return setInvestment(row, { name: stripTags(text, INVESTMENT_NAME_LENGTH) });
}

/** With another amount a position of the demo is no longer the demo's, and keeps the name that it shows. */
export function setInvestmentAmount(row: number, betrag: number, shownName = ''): CalcEdit {
  return setInvestment(row, shownName ? { name: shownName, betrag } : { betrag });
}

export const addInvestment: CalcEdit = (state) => ({
  ...state,
  investments: [...state.investments, EMPTY_INVESTMENT],
});

export function removeInvestment(row: number): CalcEdit {
  return (state) => ({ ...state, investments: state.investments.filter((_, index) => index !== row) });
}

export function putBackInvestment(row: number, investment: Investment): CalcEdit {
  return (state) => ({ ...state, investments: state.investments.toSpliced(row, 0, investment) });
}

export function linkSession(sessionId: number): CalcEdit {
  return ({ linkedSessionId: _, ...state }) => ({ ...state, linkedSessionId: sessionId });
}

/** What a recording says about the actual state. */
export type RecordingFigures = Required<
  Pick<CalcInputs, 'montageSchritte' | 'nwzzSec' | 'stoerungsanteilPct' | 'montageSchritteStepIds'>
>;

/** Undefined while nobody timed the steps. One that the current recording lacks has the time of the last one that timed it. */
export function recordingFigures(steps: readonly Step[]): RecordingFigures | undefined {
  const timed = steps.map((step) => ({ measurements: latestTimes(step) }));
  const times = hasCurrentRecording(timed) ? deriveCalcInputs(timed) : null;
  const cycles = deriveCalcInputs(steps);
  if (!times || !cycles) return undefined;
  return { ...cycles, montageSchritte: times.montageSchritte, montageSchritteStepIds: steps.map(({ id }) => id) };
}

/** Whether there is something that a recording takes the place of. */
export function hasMeasured({ ist }: CalcState): boolean {
  return [...ist.montageSchritte, ist.nwzzSec, ist.stoerungsanteilPct].some(Boolean);
}

/** Puts back what a recording took the place of when it was linked. */
export function putBackMeasured({ ist, linkedSessionId }: CalcState): CalcEdit {
  const { montageSchritte, nwzzSec, stoerungsanteilPct, montageSchritteStepIds } = ist;
  const measured = { montageSchritte, nwzzSec, stoerungsanteilPct, montageSchritteStepIds };
  return (state) => ({ ...state, linkedSessionId, ist: { ...state.ist, ...measured } });
}
