import type { CalcInputs, CalcState } from '../db/types';
import { clampNumber } from '../lib/text';
import { sum } from './steps';

/** Unrounded; callers list the figures in this order. */
export interface KpiResult {
  stoerungsanteilPct: number;
  mitarbeiterProTag: number;
  nettoArbeitszeitMin: number;
  nettoArbeitszeitSec: number;
  kundentaktSec: number;
  geplZykluszeitSec: number;
  montageZeitGesamtSec: number;
  montageZeitProStueckSec: number;
  ruestzeitMin: number;
  stoerzeitMin: number;
  produktivitaet: number;
  swip: number;
  durchlaufzeitMin: number;
  kapazitaetAuslastungPct: number;
  oee: number;
}

export interface InvestmentResult {
  gesamtInvestition: number;
  personalkostenEinsparungProJahr: number;
  gesamtEinsparungProJahr: number;
  /** Infinite while nothing is saved and something was invested. */
  amortisationMonate: number;
  gesamtBudget: number;
  verbleibendesBudget: number;
}

/** Stored states may be incomplete: what is not a finite number counts 0. */
export function finiteOrZero(value: unknown): number {
  return typeof value === 'number' && Number.isFinite(value) ? value : 0;
}

function ratio(dividend: number, divisor: number, otherwise = 0): number {
  return divisor > 0 ? dividend / divisor : otherwise;
}

function assemblySeconds(stepTimes: unknown): number {
  return Array.isArray(stepTimes) ? sum(stepTimes.map((time) => Math.max(0, finiteOrZero(time)))) : 0;
}

export function computeKpis(inputs: Partial<CalcInputs> | undefined): KpiResult {
  const read = (field: Exclude<keyof CalcInputs, 'montageSchritte' | 'montageSchritteUnits'>) => finiteOrZero(inputs?.[field]);
  const demand = read('bedarfProTag');
  const employees = Math.max(0, read('mitarbeiterProSchicht') * read('schichtenProTag'));
  const netMinutes = Math.max(0, read('bruttoArbeitszeitMin') - read('pausenMin'));
  const netSeconds = netMinutes * 60;
  const takt = ratio(netSeconds, demand);
  const assembly = assemblySeconds(inputs?.montageSchritte);
  const disruptionPct = clampNumber(read('stoerungsanteilPct'), 0, 100);
  const disruption = disruptionPct / 100;
  const setup = Math.max(0, read('ruestanteilPct')) / 100;
  const availability = Math.max(0, 1 - disruption - setup);
  const performance = Math.min(ratio(read('nwzzSec'), assembly), 1);
  const quality = 1 - clampNumber(read('ausschussquotePct'), 0, 100) / 100;
  return {
    stoerungsanteilPct: disruptionPct,
    mitarbeiterProTag: employees,
    nettoArbeitszeitMin: netMinutes,
    nettoArbeitszeitSec: netSeconds,
    kundentaktSec: takt,
    geplZykluszeitSec: takt,
    montageZeitGesamtSec: assembly,
    montageZeitProStueckSec: ratio(assembly, employees, assembly),
    ruestzeitMin: netMinutes * setup,
    stoerzeitMin: netMinutes * disruption,
    produktivitaet: ratio(demand, employees),
    swip: ratio(assembly, takt),
    durchlaufzeitMin: assembly / 60,
    kapazitaetAuslastungPct: ratio(demand * assembly, netSeconds * employees * availability) * 100,
    oee: availability * performance * quality * 100,
  };
}

/**
 * What the target's figures are computed from. Its step times can't be typed: while it has none, the actual ones hold,
 * or else the whole assembly time would count as saved.
 */
export function targetInputs({ ist, ziel }: Pick<CalcState, 'ist' | 'ziel'>): CalcInputs {
  return computeKpis(ziel).montageZeitGesamtSec > 0 ? ziel : { ...ziel, montageSchritte: ist?.montageSchritte };
}

export function computeInvestment(state: Partial<CalcState>): InvestmentResult {
  const investments = Array.isArray(state.investments) ? state.investments : [];
  const invested = sum(investments.map((investment) => finiteOrZero(investment?.betrag)));
  // A target without shifts is not entered yet: or else the whole staff would count as saved.
  const hasTarget = finiteOrZero(state.ziel?.schichtenProTag) > 0;
  const savedEmployees = hasTarget ? computeKpis(state.ist).mitarbeiterProTag - computeKpis(state.ziel).mitarbeiterProTag : 0;
  const savedPersonnel = Math.max(0, savedEmployees) * finiteOrZero(state.personalkostenProJahr);
  const saved = savedPersonnel + finiteOrZero(state.weitereEinsparungenProJahr);
  return {
    gesamtInvestition: invested,
    personalkostenEinsparungProJahr: savedPersonnel,
    gesamtEinsparungProJahr: saved,
    ...paybackAndBudget(invested, saved, finiteOrZero(state.erwarteteAmortisationMonate)),
  };
}

/** The part of the investment figures that follows from the yearly savings, for callers who add savings of their own. */
export function paybackAndBudget(
  invested: number,
  savedPerYear: number,
  targetMonths: number,
): Pick<InvestmentResult, 'amortisationMonate' | 'gesamtBudget' | 'verbleibendesBudget'> {
  const budget = (savedPerYear / 12) * targetMonths;
  return {
    amortisationMonate: ratio(invested, savedPerYear, invested > 0 ? Number.POSITIVE_INFINITY : 0) * 12,
    gesamtBudget: budget,
    verbleibendesBudget: budget - invested,
  };
}
