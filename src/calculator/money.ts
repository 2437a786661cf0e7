import type { CalcState, Step } from '../db/types';
import {
  computeInvestment,
  difference,
  type InvestmentResult,
  type KnownKpis,
  knownKpis,
  paybackAndBudget,
  shiftsInTurn,
  targetKpis,
} from '../figures/kpis';
import { savingsPotentialMsAll, sumStepMinimumsAll } from '../figures/steps';
import { roundTo } from '../lib/format';

/** Below this many seconds per piece a possible saving is noise. */
const SMALLEST_SAVING_SEC = 0.5;

/** The days that one employee works per year, after vacation and sickness. */
function effectiveDays({ ist, urlaubstageProJahr, krankenstandPct }: CalcState): number {
  return Math.max(0, ist.arbeitstageProJahr - urlaubstageProJahr - (ist.arbeitstageProJahr * krankenstandPct) / 100);
}

/** What one employee works, breaks not counted. */
export function netHoursPerDay({ ist }: CalcState): number {
  return Math.max(0, (ist.bruttoArbeitszeitMin - ist.pausenMin) / 60 / shiftsInTurn(ist));
}

/** EUR for one employee's hour; 0 while salary, days or hours are missing. */
export function hourlyRate(state: CalcState): number {
  const hours = effectiveDays(state) * netHoursPerDay(state);
  return hours > 0 ? state.personalkostenProJahr / hours : 0;
}

/** What seconds per piece are worth in a year of the actual state's demand, in EUR. */
export function timeMoney(state: CalcState, secondsPerPiece: number): number {
  return ((secondsPerPiece * state.ist.bedarfProTag) / 3600) * hourlyRate(state) * effectiveDays(state);
}

/** The paid hours of one per cent of the working days, over all employees, in EUR per year. */
export function costPerSickPercent(state: CalcState): number {
  const { arbeitstageProJahr, mitarbeiterProSchicht, schichtenProTag } = state.ist;
  return (arbeitstageProJahr / 100) * netHoursPerDay(state) * hourlyRate(state) * mitarbeiterProSchicht * schichtenProTag;
}

/** Seconds per piece that the linked session would save if every step always took its best recorded time. */
function sessionSavingSec(steps: readonly Step[]): number {
  const seconds = savingsPotentialMsAll(steps) / 1000;
  return sumStepMinimumsAll(steps) > 0 && seconds >= SMALLEST_SAVING_SEC ? seconds : 0;
}

/** What was measured of a step; both are 0 where nothing was. */
export interface StepTimes {
  meanSec: number;
  bestSec: number;
}

/** Times of the actual state that were measured faster than they are entered. */
interface TimePotential {
  /** The best times of the measured steps together. */
  bestSec: number;
  gapSec: number;
}

/**
 * What an entered time lies above the best measured one. An entry that is the measured mean in whole seconds counts as
 * that mean: rounding saves nothing.
 */
export function stepGapSec(entered: number, { meanSec, bestSec }: StepTimes): number {
  return (roundTo(meanSec, 0) === entered ? meanSec : entered) - bestSec;
}

/** What the entered times of the measured steps lie above their best times; steps that nobody timed promise nothing. */
export function timePotential(entered: readonly number[], measured: readonly StepTimes[]): TimePotential | null {
  let bestSec = 0;
  let gapSec = 0;
  measured.forEach((times, step) => {
    if (times.bestSec <= 0) return;
    bestSec += times.bestSec;
    gapSec += stepGapSec(entered[step] ?? 0, times);
  });
  return gapSec > SMALLEST_SAVING_SEC ? { bestSec, gapSec } : null;
}

/** The investment figures with the time savings among the yearly savings. */
function adjustedInvestment(state: CalcState, timeSavings: number): InvestmentResult {
  const base = computeInvestment(state);
  if (timeSavings <= 0) return base;
  const total = base.gesamtEinsparungProJahr + timeSavings;
  return {
    ...base,
    gesamtEinsparungProJahr: total,
    ...paybackAndBudget(base.gesamtInvestition, total, state.erwarteteAmortisationMonate),
  };
}

/** Everything the page derives from its state and the recordings, computed once for all tabs. */
export interface CalcFigures {
  ist: KnownKpis;
  ziel: KnownKpis;
  /** Seconds per piece that measured best times promise: below the entered times or the linked session's, whichever is more. */
  savedSec: number;
  /** The same in EUR per year. */
  timeSavings: number;
  /** EUR per year that the target's shorter assembly time is worth. */
  assemblySavings: number;
  investment: InvestmentResult;
}

export function calcFigures(state: CalcState, linkedSteps: readonly Step[], potential: TimePotential | null): CalcFigures {
  const ist = knownKpis(state.ist);
  const ziel = targetKpis(state);
  const savedSec = Math.max(potential?.gapSec ?? 0, sessionSavingSec(linkedSteps));
  const timeSavings = timeMoney(state, savedSec);
  return {
    ist,
    ziel,
    savedSec,
    timeSavings,
    assemblySavings: timeMoney(state, Math.max(0, difference(ist.montageZeitGesamtSec, ziel.montageZeitGesamtSec))),
    investment: adjustedInvestment(state, timeSavings),
  };
}
