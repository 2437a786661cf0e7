/*
 * Follows recorded steps, waste tags and calculator states on their way to chart series and axis
 * labels. Most tests go through one helper, which builds the series and the labels from the same
 * settings and reduces them to plain arrays. The three recordings of the shared session are the
 * main sample, so the same sums return on several axes: 28, 17 and 22 seconds. The last tests
 * cover empty input and the order of the metric lists.
 */
import { expect, test } from 'vitest';
import type { CalcState, ChartXAxis, ChartYMetric, Session, Step } from '../db/types';
import { DEMO_CALC_STATE } from '../figures/calcState';
import { grownSession, slots, step } from '../figures/testSteps';
import { allowedLayoutModes, allowedYMetrics, metricGroups, stepMetricValue } from './metrics';
import { amountsOf, buildChartSeries, buildXLabels, type ChartData, pointLabels } from './series';

const name = (index: number) => `R${index}`;

/**
 * Each series comes back as its label followed by its values. `labels` are those of the whole
 * axis, `own` those which the points bring along, so a test can tell where the two differ. By
 * default all recordings are drawn, with the current one.
 */
function draw(xAxis: ChartXAxis, yAxis: ChartYMetric, { steps = grownSession, ...rest }: DrawOptions = {}) {
  const config: ChartData = { xAxis, yAxis, recordings: rest.recordings ?? 'all' };
  const series = buildChartSeries(config, steps, rest.current ?? true, name, rest.session, rest.calcState, rest.tags);
  return {
    labels: buildXLabels(config, steps, rest.current ?? true, name),
    series: series.map((each) => [each.label, ...each.points.map((point) => point.value)]),
    own: pointLabels(series),
  };
}

interface DrawOptions {
  steps?: Step[];
  recordings?: number[];
  current?: boolean;
  session?: Session;
  calcState?: CalcState;
  tags?: ReadonlyMap<number, number>;
}

test('a step axis draws one series for each recording, the current one last', () => {
  const { labels, series } = draw('stepNr', 'avgSec');
  expect(labels).toEqual(['1', '2', '3']);
  // R0 has no value for the third step, so its series is shorter while the axis keeps all three
  // labels.
  expect(series).toEqual([
    ['R0', 21, 7],
    ['R1', 10, 5, 2],
    ['R2', 12, 6, 4],
  ]);
  expect(draw('stepNr', 'avgSec', { recordings: [0] }).series).toHaveLength(1);
  expect(draw('stepNr', 'avgSec', { current: false }).series).toHaveLength(2);
});

test('the recording axis sums the steps, the cycle axis shows each whole cycle, or what there is while none is whole', () => {
  // Step averages are added up for each recording, 21 + 7 = 28 for the first. The choice of
  // recording 0 does not narrow this axis.
  expect(draw('recordingIndex', 'avgSec', { recordings: [0] }).series).toEqual([['avgSec', 28, 17, 22]]);
  // Cycle 1 takes 3 + 1 = 4 and cycle 3 takes 4 + 3 = 7. Cycle 2 is empty and cycle 4 lacks its
  // second step, so neither gets a series, yet both keep their axis labels. The values are times
  // even though the metric is `count`.
  const brokenOff = [step(1, slots(3, null, 4, 2)), step(2, slots(1, null, 3, null))];
  expect(draw('cycleIndex', 'count', { steps: brokenOff })).toEqual({
    labels: ['Z1', 'Z2', 'Z3', 'Z4'],
    series: [
      ['Z1', 4],
      ['Z3', 7],
    ],
    own: ['Z1', '', 'Z3'],
  });
  // No cycle is whole here, so the 90 seconds of the first step count alone.
  expect(draw('cycleIndex', 'avgMin', { steps: [step(1, slots(90)), step(2, slots(null))] }).series).toEqual([['Z1', 1.5]]);
});

test('on time axes each step stands at the time when it ended in its own recording', () => {
  const { labels, own } = draw('timeSec', 'maxSec', { recordings: [1, 2] });
  // The times are running sums of the averages, not of the drawn maxima: 10, 15, 17 for R1 and 12,
  // 18, 22 for R2, merged in ascending order.
  expect(labels).toEqual(['10.00s', '12.00s', '15.00s', '17.00s', '18.00s', '22.00s']);
  expect(own).toEqual(labels);
  expect(draw('timeMin', 'maxSec', { recordings: [0] })).toMatchObject({
    labels: ['0.35 min', '0.47 min'],
    series: [['R0', 22, 8]],
  });
});

test('amounts that add up to the whole', () => {
  const waterfall = (xAxis: ChartXAxis, yAxis: ChartYMetric) => {
    const config = { xAxis, yAxis, recordings: [2] };
    const series = amountsOf(config, buildChartSeries(config, grownSession, true, name, undefined, DEMO_CALC_STATE));
    return series[0]?.points.map(({ value }) => value);
  };
  // Steps already are parts of a whole and stay as they are. Elsewhere the first value stays and
  // the others become differences: 18, 19.5, 22 turn into 18, 1.5, 2.5.
  expect(waterfall('stepNr', 'avgSec')).toEqual([12, 6, 4]);
  expect(waterfall('pieces', 'avgSec')).toEqual([18, 1.5, 2.5]);
  expect(waterfall('recordingIndex', 'avgSec')).toEqual([28, -11, 5]);
  expect(waterfall('stepNr', 'kundentaktSec')).toEqual([270, -45]);
});

test('the pieces axis shows the metric over the first cycles, without empty ones at the end', () => {
  const { labels, series } = draw('pieces', 'avgSec');
  expect(labels).toEqual(['1', '2', '3']);
  // Each sum takes every step's average over the first one, two and three cycles. R0 ends after
  // two, though the axis goes on to three.
  expect(series.at(-1)).toEqual(['R2', 10 + 5 + 3, 11 + 5 + 3.5, 12 + 6 + 4]);
  expect(series[0]).toEqual(['R0', 28, 28]);
});

test('waste tags belong to a step and count once, whatever was recorded', () => {
  const tags = new Map([[2, 3]]);
  // The tags appear under the current recording only. Counted once for each recording, the 3 would
  // become 9 on the recording axis.
  expect(draw('stepNr', 'mudaCount', { tags }).series).toEqual([['R2', 0, 3, 0]]);
  expect(draw('recordingIndex', 'mudaCount', { tags }).series).toEqual([['mudaCount', 3]]);
});

test('the takt difference needs a target above 0', () => {
  const session = { targetTaktTimeSec: 5 } as Session;
  // The average of 9 less the target of 5 gives 4. Without a measurement the average is 0, hence
  // -5, and a negative target counts as 0.
  expect(stepMetricValue(slots(8, 10), 'taktDeltaSec', session)).toBe(4);
  expect(stepMetricValue(slots(null), 'taktDeltaSec', session)).toBe(-5);
  expect(stepMetricValue(slots(8, 10), 'taktDeltaSec', { targetTaktTimeSec: -1 } as Session)).toBe(9);
});

test('metrics without a value per step bring their own positions', () => {
  expect(draw('stepNr', 'totalCycleTimeSec')).toMatchObject({
    series: [['totalCycleTimeSec', 28, 17, 22]],
    own: ['R0', 'R1', 'R2'],
  });
  expect(draw('stepNr', 'savingsPct', { steps: [step(1, slots(null))] })).toMatchObject({
    series: [['savingsPct', 0]],
    own: ['Aktuell'],
  });
  expect(draw('stepNr', 'kundentaktSec', { calcState: DEMO_CALC_STATE })).toMatchObject({
    series: [['kundentaktSec', 270, 225]],
    own: ['IST', 'ZIEL'],
  });
  // Savings are computed from both sides of the state together, so there is one value instead of
  // an actual and a target one.
  expect(draw('stepNr', 'einsparungEuro', { calcState: DEMO_CALC_STATE }).series).toEqual([['einsparungEuro', 70000]]);
});

test('incomplete calculator states draw what they hold', () => {
  const state = (ist: object, ziel?: object) => ({ ist, ziel }) as unknown as CalcState;
  expect(draw('stepNr', 'oeePct').series).toEqual([]);
  // A state without its target side counts as none, even though the actual side holds a value.
  expect(draw('stepNr', 'bedarfProTag', { calcState: state({ bedarfProTag: 5 }) }).series).toEqual([]);
  // The target keeps the second position when the actual side gives no point; the gap before it
  // has an empty label.
  expect(draw('stepNr', 'bedarfProTag', { calcState: state({}, { bedarfProTag: 5 }) })).toMatchObject({
    series: [['bedarfProTag', 5]],
    own: ['', 'ZIEL'],
  });
});

test('no steps give no points', () => {
  const series = draw('stepNr', 'avgSec', { steps: [] }).series;
  // The step axis still yields a series, only without points, whereas the cycle axis yields none.
  expect(series).toEqual([['R0']]);
  expect(draw('cycleIndex', 'avgSec', { steps: [] })).toEqual({ labels: [], series: [], own: [] });
});

test('the lists of metrics keep their order: the first one is the default of a chart type', () => {
  expect(allowedYMetrics('line')).toHaveLength(21);
  // The full list runs through 8 step metrics, 2 summary metrics and 11 calculator metrics. This
  // slice spans both seams, so a metric that changes its kind is noticed.
  expect(allowedYMetrics('line').slice(7, 11)).toEqual(['mudaCount', 'totalCycleTimeSec', 'savingsPct', 'kundentaktSec']);
  expect(allowedYMetrics('gauge')[0]).toBe('oeePct');
  expect(allowedLayoutModes('radar')).toEqual(['overlay']);
  expect(metricGroups.map(({ metrics }) => metrics.length)).toEqual([7, 4, 4, 2, 4]);
});
