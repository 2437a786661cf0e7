import type { CalcState, ChartConfig, ChartYMetric, MeasurementSlots, Session, Step } from '../db/types';
import { currentCycleTotals } from '../figures/cycles';
import { archivedCount, deltasOf, recordingSlots } from '../figures/recordings';
import { averageDeltaMs, savingsPotentialPct, slotStats, sum } from '../figures/steps';
import { ownWord, sideName } from '../i18n/ownWord';
import { shortenApart } from '../lib/text';
import { formatMetricValue } from './formatMetric';
import { calcMetricValue, isCalcMetric, isStepMetric, metricUnit, stepMetricValue, targetMetricValue } from './metrics';
import { paletteColor } from './palette';

export interface ChartPoint {
  /** The x position, counted from 0 along the x labels. */
  index: number;
  label: string;
  value: number;
}

export interface ChartSeries {
  label: string;
  color: string;
  points: ChartPoint[];
}

/** What a chart configuration says about its data. */
export type ChartData = Pick<ChartConfig, 'xAxis' | 'yAxis' | 'recordings'>;

/** One recording of the session: what it holds of each step. */
interface Recording {
  index: number;
  name: string;
  slots: MeasurementSlots[];
}

type RecordingName = (index: number) => string;

/** Each item with its place as a key: names and values may repeat among series. */
export function withKeys<T extends object>(items: readonly T[]): (T & { key: number })[] {
  return items.map((item, key) => ({ ...item, key }));
}

const LONGEST_STEP_LABEL = 12;

/** The archived recordings, oldest first, then the current one. */
function recordingsOf(steps: readonly Step[], hasCurrentData: boolean, getRecordingName: RecordingName): Recording[] {
  const archived = archivedCount(steps);
  return Array.from({ length: hasCurrentData ? archived + 1 : archived }, (_, index) => ({
    index,
    name: getRecordingName(index),
    slots: recordingSlots(steps, index, archived),
  }));
}

function chosenRecordings({ recordings }: ChartData, all: readonly Recording[]): readonly Recording[] {
  return Array.isArray(recordings) ? all.filter(({ index }) => recordings.includes(index)) : all;
}

/**
 * The series of a chart. `getRecordingName` takes 0 to n−1 for the archived recordings and n for the current one;
 * `tagsPerStep` holds the number of waste tags by step id.
 */
export function buildChartSeries(
  config: ChartData,
  steps: readonly Step[],
  hasCurrentData: boolean,
  getRecordingName: RecordingName,
  session?: Session,
  calcState?: CalcState,
  tagsPerStep?: ReadonlyMap<number, number>,
): ChartSeries[] {
  const { xAxis, yAxis } = config;
  if (!isStepMetric(yAxis)) return buildSummarySeries(config, steps, hasCurrentData, getRecordingName, session, calcState);
  if (xAxis === 'cycleIndex') return cycleSeries(steps, metricUnit(drawnMetric(config)) === 'min' ? 60000 : 1000);

  const all = recordingsOf(steps, hasCurrentData, getRecordingName);
  const isCount = metricUnit(yAxis) === '';
  /** A step that wasn't timed has no time, not one of 0. */
  const stepValue = (slots: MeasurementSlots, step: number): number | null => {
    if (yAxis === 'mudaCount') return tagsPerStep?.get(steps[step]?.id ?? 0) ?? 0;
    return isCount || slotStats(slots).count > 0 ? stepMetricValue(slots, yAxis, session) : null;
  };
  const total = (slots: MeasurementSlots[]) => sum(slots.map((step, i) => stepValue(step, i) ?? 0));
  // Waste is noted on a step, not in a recording: it counts once, for the newest one.
  const counted = (recordings: readonly Recording[]) => (yAxis === 'mudaCount' ? recordings.slice(-1) : recordings);

  if (xAxis === 'recordingIndex') {
    const points = counted(all).map(({ index, name, slots }) => ({ index, label: name, value: total(slots) }));
    return [{ label: yAxis, color: paletteColor(0), points }];
  }
  return counted(chosenRecordings(config, all)).map(({ index, name, slots }) => {
    const values = xAxis === 'pieces' ? firstCycles(slots).map(total) : slots.map(stepValue);
    const labels = positionLabels(config, steps, slots);
    const points = values.flatMap((value, index) => (value === null ? [] : [{ index, label: labels[index] ?? '', value }]));
    return { label: name, color: paletteColor(index), points };
  });
}

/** For each cycle with a lap in it or behind it: what the recording held after that many cycles. */
function firstCycles(slots: readonly MeasurementSlots[]): MeasurementSlots[][] {
  const timed = (cycle: number) => slots.some((step) => deltasOf(step.slice(cycle, cycle + 1)).length > 0);
  const cycles = slots.reduce((most, step) => Math.max(most, step.length), 0);
  const last = Array.from({ length: cycles }, (_, cycle) => timed(cycle)).lastIndexOf(true);
  return Array.from({ length: last + 1 }, (_, cycle) => slots.map((step) => step.slice(0, cycle + 1)));
}

/**
 * The metric in whose unit the values of a chart are. The cycle axis shows how long each cycle took, whatever is chosen:
 * in minutes for a metric in minutes, else in seconds.
 */
export function drawnMetric({ xAxis, yAxis }: ChartData): ChartYMetric {
  if (xAxis !== 'cycleIndex' || !isStepMetric(yAxis)) return yAxis;
  return metricUnit(yAxis) === 'min' ? yAxis : 'avgSec';
}

/** One series for each cycle of the current recording that took any time and can be compared with the others. */
function cycleSeries(steps: readonly Step[], msPerUnit: number): ChartSeries[] {
  return currentCycleTotals(steps).flatMap(({ totalMs, comparable }, index) => {
    const label = cycleLabel(index);
    const points = [{ index, label, value: totalMs / msPerUnit }];
    return comparable && totalMs > 0 ? [{ label, color: paletteColor(index), points }] : [];
  });
}

/** The cycles side by side as one series, for drawings that compare the positions of a series with each other. */
export function cyclesTogether(cycles: readonly ChartSeries[], label: string): ChartSeries {
  return { label, color: paletteColor(0), points: cycles.flatMap(({ points }) => points) };
}

function cycleLabels(steps: readonly Step[]): string[] {
  const cycles = steps.reduce((most, step) => Math.max(most, step.measurements?.length ?? 0), 0);
  return Array.from({ length: cycles }, (_, cycle) => cycleLabel(cycle));
}

const cycleLabel = (cycle: number) => `Z${cycle + 1}`;

/** The one series of a metric that has no value per step, or none when there is nothing to show. */
export function buildSummarySeries(
  config: ChartData,
  steps: readonly Step[],
  hasCurrentData: boolean,
  getRecordingName: RecordingName,
  _session?: Session,
  calcState?: CalcState,
): ChartSeries[] {
  const points = summaryPoints(config, steps, hasCurrentData, getRecordingName, calcState);
  return points.length > 0 ? [{ label: config.yAxis, color: paletteColor(0), points }] : [];
}

function summaryPoints(
  { yAxis }: ChartData,
  steps: readonly Step[],
  hasCurrentData: boolean,
  getRecordingName: RecordingName,
  calcState?: CalcState,
): ChartPoint[] {
  if (yAxis === 'savingsPct')
    return [{ index: 0, label: ownWord('Aktuell', 'recording:comparisonChart.current'), value: savingsPotentialPct(steps) }];
  if (yAxis === 'totalCycleTimeSec') {
    return recordingsOf(steps, hasCurrentData, getRecordingName)
      .map(({ index, name, slots }) => ({ index, label: name, value: sum(slots.map(averageDeltaMs)) / 1000 }))
      .filter((point) => point.value > 0);
  }
  if (!isCalcMetric(yAxis)) return [];
  const ist = calcMetricValue(yAxis, calcState);
  const ziel = targetMetricValue(yAxis, calcState);
  return [
    { index: 0, label: sideName('ist'), value: ist },
    { index: 1, label: sideName('ziel'), value: ziel === ist ? 0 : ziel },
  ].filter((point) => point.value !== 0);
}

/** The labels of the x positions that a chart's axis asks for. */
export function buildXLabels(
  config: ChartData,
  steps: readonly Step[],
  hasCurrentData: boolean,
  getRecordingName: RecordingName,
): string[] {
  const recordings = recordingsOf(steps, hasCurrentData, getRecordingName);
  switch (config.xAxis) {
    case 'recordingIndex':
      return recordings.map(({ name }) => name);
    case 'cycleIndex':
      return cycleLabels(steps);
    case 'stepName':
      return shortenApart(
        steps.map(({ name }) => name),
        LONGEST_STEP_LABEL,
      );
    case 'pieces': {
      const labels = chosenRecordings(config, recordings).map(({ slots }) => positionLabels(config, steps, slots));
      return labels.reduce((longest, each) => (each.length > longest.length ? each : longest), []);
    }
    default:
      return positionLabels(config, steps, chosenRecordings(config, recordings).at(-1)?.slots ?? []);
  }
}

/** The own label of each position that one recording has on a step, time or pieces axis. */
function positionLabels({ xAxis }: ChartData, steps: readonly Step[], slots: readonly MeasurementSlots[]): string[] {
  switch (xAxis) {
    case 'stepName':
      return steps.map(({ name }) => name);
    case 'timeSec':
      return elapsedMs(slots).map((ms) => formatMetricValue(ms / 1000, 'avgSec'));
    case 'timeMin':
      return elapsedMs(slots).map((ms) => formatMetricValue(ms / 60000, 'avgMin'));
    case 'pieces':
      return firstCycles(slots).map((_, cycle) => String(cycle + 1));
    default:
      return steps.map((_, place) => String(place + 1));
  }
}

/** How much process time has passed when each step ends, every step taken at its mean. */
function elapsedMs(slots: readonly MeasurementSlots[]): number[] {
  let elapsed = 0;
  return slots.map((step) => {
    elapsed += averageDeltaMs(step);
    return elapsed;
  });
}

/** Labels taken from the points themselves, as many as the largest index needs. */
export function pointLabels(series: readonly ChartSeries[]): string[] {
  const points = series.flatMap((each) => each.points);
  const positions = points.reduce((most, { index }) => Math.max(most, index + 1), 0);
  return Array.from({ length: positions }, (_, position) => points.find(({ index }) => index === position)?.label ?? '');
}
