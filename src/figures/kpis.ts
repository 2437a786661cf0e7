import type { CalcInputs, CalcState } from '../db/types';
import { clampNumber } from '../lib/format';
import { isEntered } from './calcState';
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

/** Nobody works longer a day: a longer working time is that of several shifts, one after the other. */
const LONGEST_SHIFT_MIN = 12 * 60;

/** How many shifts share the working time of the day. It is 1 where every employee works all of it. */
export function shiftsInTurn(inputs: Partial<CalcInputs> | undefined): number {
  const isShared = finiteOrZero(inputs?.bruttoArbeitszeitMin) > LONGEST_SHIFT_MIN;
  return isShared ? Math.max(1, finiteOrZero(inputs?.schichtenProTag)) : 1;
}

export function computeKpis(inputs: Partial<CalcInputs> | undefined): KpiResult {
  const read = (field: Exclude<keyof CalcInputs, 'montageSchritte' | 'montageSchritteUnits'>) => finiteOrZero(inputs?.[field]);
  const demand = read('bedarfProTag');
  const employees = Math.max(0, read('mitarbeiterProSchicht') * read('schichtenProTag'));
  const employeesAtOnce = employees / shiftsInTurn(inputs);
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
    montageZeitProStueckSec: ratio(assembly, employeesAtOnce, assembly),
    ruestzeitMin: netMinutes * setup,
    stoerzeitMin: netMinutes * disruption,
    produktivitaet: ratio(demand, employees),
    swip: ratio(assembly, takt),
    durchlaufzeitMin: assembly / 60,
    kapazitaetAuslastungPct: ratio(demand * assembly, netSeconds * employeesAtOnce * availability) * 100,
    oee: availability * performance * quality * 100,
  };
}

/** The key figures that the inputs of one side suffice for: one that lacks an input is absent, not 0. */
export type KnownKpis = Partial<KpiResult>;

type Need = 'staff' | 'worktime' | 'demand' | 'steps' | 'nwzz' | 'disruption' | 'setup';

/** The inputs without which a figure says nothing. */
const NEEDS: Readonly<Record<keyof KpiResult, readonly Need[]>> = {
  stoerungsanteilPct: [],
  mitarbeiterProTag: ['staff'],
  nettoArbeitszeitMin: ['worktime'],
  nettoArbeitszeitSec: ['worktime'],
  kundentaktSec: ['worktime', 'demand'],
  geplZykluszeitSec: ['worktime', 'demand'],
  montageZeitGesamtSec: ['steps'],
  montageZeitProStueckSec: ['steps', 'staff'],
  ruestzeitMin: ['worktime', 'setup'],
  stoerzeitMin: ['worktime', 'disruption'],
  produktivitaet: ['demand', 'staff'],
  swip: ['steps', 'worktime', 'demand'],
  durchlaufzeitMin: ['steps'],
  kapazitaetAuslastungPct: ['steps', 'worktime', 'demand', 'staff', 'disruption', 'setup'],
  oee: ['steps', 'nwzz', 'disruption', 'setup'],
};

/** Without an entry the process has no disruption and no setup, unless it has them in the state that `before` describes. */
export function knownKpis(inputs: Partial<CalcInputs> | undefined, before?: Partial<CalcInputs>): KnownKpis {
  const kpis = computeKpis(inputs);
  const isSettled = (loss: 'stoerungsanteilPct' | 'ruestanteilPct') =>
    isEntered(inputs, loss) || finiteOrZero(before?.[loss]) <= 0;
  const entered: Record<Need, boolean> = {
    staff: kpis.mitarbeiterProTag > 0,
    worktime: kpis.nettoArbeitszeitMin > 0,
    demand: finiteOrZero(inputs?.bedarfProTag) > 0,
    steps: kpis.montageZeitGesamtSec > 0,
    nwzz: finiteOrZero(inputs?.nwzzSec) > 0,
    disruption: isSettled('stoerungsanteilPct'),
    setup: isSettled('ruestanteilPct'),
  };
  const isKnown = ([figure]: [string, number]) => NEEDS[figure as keyof KpiResult].every((need) => entered[need]);
  return Object.fromEntries(Object.entries(kpis).filter(isKnown));
}

/** The key figures of the target, from nothing but its own inputs. */
export function targetKpis({ ist, ziel }: Partial<Pick<CalcState, 'ist' | 'ziel'>>): KnownKpis {
  return knownKpis(ziel, ist);
}

/** How much larger the first figure is; 0 while one of them is not known, since nothing can be said yet. */
export function difference(figure: number | undefined, other: number | undefined): number {
  return figure === undefined || other === undefined ? 0 : figure - other;
}

export function computeInvestment(state: Partial<CalcState>): InvestmentResult {
  const investments = Array.isArray(state.investments) ? state.investments : [];
  const invested = sum(investments.map((investment) => finiteOrZero(investment?.betrag)));
  const savedEmployees = difference(knownKpis(state.ist).mitarbeiterProTag, targetKpis(state).mitarbeiterProTag);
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
