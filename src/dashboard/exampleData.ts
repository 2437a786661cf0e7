/*
 * Sample figures for a dashboard without a recording.
 */
import type { KpiResult } from '../figures/kpis';
import { statsOf } from '../figures/steps';

/** What the dashboard shows while there is no recording yet. */
const exampleStepTimes = [18000, 29000, 18000, 36000, 8000];

/**
 * Must match the length of exampleCycleTotals; nothing derives it.
 */
export const EXAMPLE_CYCLES = 5;

export function exampleSteps(t: (key: string) => string) {
  return exampleStepTimes.map((avgMs, i) => ({ name: t(`dashboard.exampleStep${i + 1}`), avgMs }));
}

export const exampleCycleTotals = [124000, 107500, 103100, 98800, 96700];
export const exampleAvgCycleMs = statsOf(exampleCycleTotals).avgMs;
export const exampleBestCycleMs = Math.min(...exampleCycleTotals);
/**
 * Best over mean: 96700 / 106020 gives about 91.2 percent.
 */
export const exampleStabilityPct = (exampleBestCycleMs / exampleAvgCycleMs) * 100;

/**
 * Typed in, not computed: the example steps add up to 109 s, as montageZeitGesamtSec says, so a
 * change to one needs a change to the other.
 */
export const exampleKpiResult: KpiResult = {
  stoerungsanteilPct: 9.5,
  mitarbeiterProTag: 3,
  nettoArbeitszeitMin: 450,
  nettoArbeitszeitSec: 27000,
  kundentaktSec: 270,
  geplZykluszeitSec: 270,
  montageZeitGesamtSec: 109,
  montageZeitProStueckSec: 22,
  ruestzeitMin: 15,
  stoerzeitMin: 43,
  produktivitaet: 100,
  swip: 5,
  durchlaufzeitMin: 240,
  kapazitaetAuslastungPct: 85,
  oee: 72.5,
};
export const exampleNwzzSec = 95;
