/*
 * Tests how recorded step times become the figures, table rows and texts of the dashboard. Steps
 * are built from seconds per cycle, go through cycleFigures, disruption or buildTable, and the
 * results are compared as milliseconds or as finished texts. The translation is a stub, so
 * expected texts are mostly bare keys.
 */
import { expect, test } from 'vitest';
import { DEMO_CALC_STATE, withFigure } from '../figures/calcState';
import { slots, step } from '../figures/testSteps';
import { formatWidgetDuration } from './durations';
import { disruptionColor, formatKpiValue } from './kpiFormat';
import { cycleFigures, disruption } from './sessionFigures';
import { buildTable } from './tableRows';

/**
 * Returns the key itself, or "Step 2" when a nr of 2 is passed. The cast lets it stand in for both
 * translation functions of buildTable.
 */
const t = ((key: string, { nr }: { nr?: number } = {}) => (nr === undefined ? key : `Step ${nr}`)) as never;
/**
 * One array per step, one place per cycle, in seconds; null is a cycle in which the step was not
 * timed.
 */
const steps = (...durations: (number | null)[][]) => durations.map((seconds, i) => step(i + 1, slots(...seconds)));

// 60_000 is the first value that reads in minutes.
test.each([
  [18_000, '18.0s'],
  [59_900, '59.9s'],
  [60_000, '1m 0s'],
  [106_020, '1m 46s'],
  [119_600, '2m 0s'],
])('%d ms reads %s', (ms, text) => expect(formatWidgetDuration(ms)).toBe(text));

test('a cycle that was broken off pulls the mean below the best nowhere', () => {
  // Cycle 1 takes 1380 + 158 + 345 = 1883 s. The fourth lacks the first step, and its 447 s would
  // pass for the best time, so it is counted as a cycle but kept out of best and mean: 5229 / 3 =
  // 1743 s.
  const recorded = steps([1380, 1245, 1180], [158, 140, 148, 135], [345, 308, 325, 312]);
  const figures = cycleFigures(recorded);
  expect(figures).toMatchObject({
    cycleCount: 4,
    completeCycleTotals: [1_883_000, 1_693_000, 1_653_000],
    bestMs: 1_653_000,
    avgMs: 1_743_000,
  });
  // Complete cycles are enough for a measured share, even without a scenario.
  expect(disruption(figures, undefined)).toMatchObject({ source: 'measured' });

  const { rows } = buildTable('cycleTimes', { steps: recorded, reflections: [] }, t, t);
  expect(rows.map(({ tone }) => tone)).toEqual([undefined, undefined, 'good', undefined]);
  expect(rows.map(({ cells }) => cells.deviation?.text)).toEqual(['+2m 20s', '50.0s', '1m 30s', '—']);
});

test('a cycle is what the steps took in it, also where one was added while the others were timed', () => {
  // No step was timed in cycle 2, so it is not counted and gets no row, yet the later ones keep
  // their numbers. Cycle 1 lacks the third step: its 4.1 s are listed but are no complete total.
  const recorded = steps([2.1, null, 2.3, 1.9], [2, null, 1.8, 1.8], [null, null, 0.1, 0.1]);
  expect(cycleFigures(recorded)).toMatchObject({ cycleCount: 3, completeCycleTotals: [4200, 3800], bestMs: 3800 });
  const { rows } = buildTable('cycleTimes', { steps: recorded, reflections: [] }, t, t);
  expect(rows.map(({ cells }) => [cells.cycle?.text, cells.total?.text])).toEqual([
    ['dashboard.cycle 1', '4.1s'],
    ['dashboard.cycle 3', '4.2s'],
    ['dashboard.cycle 4', '3.8s'],
  ]);
});

test('without a complete cycle the mean stands alone', () => {
  // The second step was never timed, so neither 10 s nor 20 s is a complete cycle. Their mean of
  // 15 s still stands, while best and stability fall back to 0.
  expect(cycleFigures(steps([10, 20], []))).toMatchObject({
    completeCycleTotals: [],
    avgMs: 15_000,
    bestMs: 0,
    processStabilityPct: 0,
  });
});

test('before a cycle is complete the scenario tells the disruption, also when it is an entered 0, and otherwise nobody', () => {
  const figures = cycleFigures(steps([null]));
  const linked = { ...DEMO_CALC_STATE, linkedSessionId: 1 };
  const withShare = (share?: number) => ({ ...linked, ist: withFigure(linked.ist, 'stoerungsanteilPct', share) });
  // An entered 0 and a missing share both give 0 percent; only the source tells them apart.
  expect([linked, withShare(0), withShare(undefined), undefined].map((state) => disruption(figures, state))).toEqual([
    { pct: 13, source: 'demo' },
    { pct: 0, source: 'calculator' },
    { pct: 0, source: 'none' },
    { pct: 0, source: 'none' },
  ]);
});

test('the table of the steps sets their mean before the fastest and the slowest time', () => {
  const { rows } = buildTable('stepComparison', { steps: steps([5, 9, 7.6]), reflections: [] }, t, t);
  // (5 + 9 + 7.6) / 3 = 7.2. Object.values keeps the order in which the cells were set, so that
  // order is checked too.
  expect(rows.map(({ cells }) => Object.values(cells).map(({ text }) => text))).toEqual([['Step 1', '7.2s', '5.0s', '9.0s']]);
});

test('every slowest step is a bottleneck, and a step without a target takt is judged by none', () => {
  // Steps 2 and 3 tie at 9 s, so both are marked and come before the faster one.
  const recorded = steps([5], [9], [9]);
  const sources = { steps: recorded, reflections: [] };
  expect(buildTable('bottleneck', sources, t, t).rows.map(({ cells, tone }) => [cells.schritt?.text, tone])).toEqual([
    ['Step 2', 'bad'],
    ['Step 3', 'bad'],
    ['Step 1', undefined],
  ]);
  expect(buildTable('taktTime', sources, t, t).empty?.text).toBe('dashboard.setTaktTimeHint');
});

test('the target table compares nothing with a figure that the target does not have yet', () => {
  const { ist, ziel } = DEMO_CALC_STATE;
  // Without working time the target has no stoerzeitMin, and a difference would pretend that all
  // 58.5 minutes were saved. The number of workers does not hang on it and is still compared: 2 -
  // 3 = -1.
  const calcState = { ...DEMO_CALC_STATE, ist, ziel: { ...ziel, bruttoArbeitszeitMin: 0 } };
  const { rows } = buildTable('istZiel', { steps: [], reflections: [], calcState }, t, t);
  const textsOf = (key: string) => {
    const cells = rows.find(({ cells: { kennzahl } }) => kennzahl?.text === `kpi.${key}`)?.cells;
    return [cells?.ist?.text, cells?.ziel?.text, cells?.differenz?.text];
  };
  expect(textsOf('stoerzeitMin')).toEqual(['58.5min', '—', '—']);
  expect(textsOf('mitarbeiterProTag')).toEqual(['3.0', '2.0', '-1.0']);
});

test.each([
  ['oee', 'good'],
  ['kundentaktSec', 'good'],
  ['nettoArbeitszeitMin', 'soft'],
])('the target table colours what the demo changes of %s as %s', (key, tone) => {
  const { rows } = buildTable('istZiel', { steps: [], reflections: [], calcState: DEMO_CALC_STATE }, t, t);
  expect(rows.find(({ cells }) => cells.kennzahl?.text === `kpi.${key}`)?.cells.differenz?.tone).toBe(tone);
});

test('a step that takes exactly the takt is on takt, one that was not timed is not judged', () => {
  // The means are 323 / 5 = 64.6 s, exactly the takt, and 324 / 5 = 64.8 s, just above it.
  const recorded = steps([64, 64, 65, 65, 65], [64, 65, 65, 65, 65], []);
  const sources = {
    steps: recorded,
    reflections: [],
    targetTaktTimeSec: 64.6,
  };
  expect(buildTable('taktTime', sources, t, t).rows.map(({ cells }) => cells.status?.text)).toEqual([
    'dashboard.statusImTakt',
    'dashboard.statusUeberTakt',
    '—',
  ]);
});

test.each([
  [0, 'Min', '—'],
  [0, '%', '0.0%'],
  [270, 'Sek', '270'],
  [43, 'Min', '43.0'],
])('the key figure %d %s reads %s', (value, unit, text) => expect(formatKpiValue(value, unit)).toBe(text));

test('the disruption share turns amber above 5 and red above 15', () => {
  // The limits themselves still belong to the milder colour.
  expect([5, 5.1, 15, 15.1].map(disruptionColor)).toEqual(['good', 'warn', 'warn', 'bad']);
});
