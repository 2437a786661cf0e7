import type { CoachingKpiKey, FlowBlock, SessionFigures } from './types';

/** What a figure may be, whether somebody types it into a field or it stands in a cell of a file. */
export interface Range {
  min: number;
  max: number;
}

/** Thirty years. A longer time is a slip of the finger, or comes from a damaged file. */
const SECONDS: Range = { min: 0, max: 1e9 };
const MINUTES: Range = { min: 0, max: 1e9 / 60 };
/** Also a salary in the currency with the smallest unit. */
const AMOUNT: Range = { min: 0, max: 1e12 };

type BlockFigure = Extract<keyof FlowBlock, `${string}TimeSec` | 'availabilityPct' | 'batchSize' | 'operators' | 'costEur'>;

export const RANGES: Readonly<Record<keyof SessionFigures | CoachingKpiKey | BlockFigure | 'lapSec', Range>> = {
  lapSec: SECONDS,
  targetTaktTimeSec: SECONDS,
  annualSalary: AMOUNT,
  cyclesPerDay: AMOUNT,
  multiplier: AMOUNT,
  // In no time at all a cycle would cost infinitely much.
  weeklyHours: { min: 0.1, max: 80 },
  zykluszeitSec: SECONDS,
  kundentaktSec: SECONDS,
  durchlaufzeitMin: MINUTES,
  oee: AMOUNT,
  produktivitaet: AMOUNT,
  ausschussquotePct: AMOUNT,
  cycleTimeSec: SECONDS,
  changeoverTimeSec: SECONDS,
  availabilityPct: { min: 0, max: 100 },
  batchSize: AMOUNT,
  operators: AMOUNT,
  estimatedTimeSec: SECONDS,
  costEur: AMOUNT,
};

export function isWithin(value: number, { min, max }: Range): boolean {
  return value >= min && value <= max;
}
