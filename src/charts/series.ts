import { archivedCount } from '../db/slots';
import type { CalcState, ChartConfig, ChartXAxis, ChartYMetric, MeasurementSlots, Session, Step } from '../db/types';
import { currentCycleTotals } from '../figures/cycles';
import { deltasOf, recordingSlots } from '../figures/recordings';
import { averageDeltaMs, savingsPotentialPct, slotStats, sum } from '../figures/steps';
import { formatNumber } from '../i18n/format';
import { ownUnit, ownWord, sideName } from '../i18n/ownWord';
import { formatMetricValue } from './formatMetric';
import { calcMetricValue, isCalcMetric, isStepMetric, metricUnit, stepMetricValue, targetMetricValue } from './metrics';
import { paletteColor } from './palette';

interface ChartPoint {
  /** The x position, counted from 0 along the x labels. */
  index: number;
  label: string;
  value: number;
}

export interface ChartSeries {
  label: string;
  color: string;
  points: ChartPoint[];
  /** Its points follow each other whatever other series have between them. */
  joined?: boolean;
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

/** The archived recordings, oldest first, then the current one. */
function recordingsOf(steps: readonly Step[], hasCurrentData: boolean, getRecordingName: RecordingName): Recording[] {
  const archived = archivedCount(steps);
  return Array.from({ length: hasCurrentData ? archived + 1 : archived }, (_, index) => ({
    index,
    name: getRecordingName(index),
    slots: recordingSlots(steps, index, archived),
  }));
}

/** Waste is noted on a step, not in a recording: it counts once, for the newest one. */
function drawnRecordings({ recordings, yAxis }: ChartData, all: readonly Recording[]): readonly Recording[] {
  const chosen = Array.isArray(recordings) ? all.filter(({ index }) => recordings.includes(index)) : all;
  return yAxis === 'mudaCount' ? chosen.slice(-1) : chosen;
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
  if (!isStepMetric(yAxis)) return buildSummarySeries(config, steps, hasCurrentData, getRecordingName, calcState);
  if (xAxis === 'cycleIndex') return cycleSeries(steps, metricUnit(drawnMetric(config)) === 'min' ? 60000 : 1000);

  const all = recordingsOf(steps, hasCurrentData, getRecordingName);
  const isCount = metricUnit(yAxis) === '';
  /** A step that wasn't timed has no time, not one of 0. */
  const stepValue = (slots: MeasurementSlots, step: number): number | null => {
    if (yAxis === 'mudaCount') return tagsPerStep?.get(steps[step]?.id ?? 0) ?? 0;
    return isCount || slotStats(slots).count > 0 ? stepMetricValue(slots, yAxis, session) : null;
  };
  const total = (slots: MeasurementSlots[]) => sum(slots.map((step, i) => stepValue(step, i) ?? 0));

  if (xAxis === 'recordingIndex') {
    const recordings = drawnRecordings({ ...config, recordings: 'all' }, all);
    const points = recordings.map(({ index, name, slots }) => ({ index, label: name, value: total(slots) }));
    return [{ label: yAxis, color: paletteColor(0), points }];
  }
  const recordings = drawnRecordings(config, all);
  const labels = buildXLabels(config, steps, hasCurrentData, getRecordingName);
  const moments = TIME_TEXTS[xAxis] && momentsOf(recordings);
  return recordings.map(({ index, name, slots }) => {
    const values = xAxis === 'pieces' ? firstCycles(slots).map(total) : slots.map(stepValue);
    const positions = moments ? stepEnds(slots).map((end) => (end === null ? -1 : moments.indexOf(end))) : [...values.keys()];
    const points = values.flatMap((value, i) => {
      const position = positions[i] ?? -1;
      return value === null || position < 0 ? [] : [{ index: position, label: labels[position] ?? '', value }];
    });
    return { label: name, color: paletteColor(index), points, ...(moments && { joined: true }) };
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
    return comparable ? [{ label, color: paletteColor(index), points }] : [];
  });
}

/** The cycles side by side as one series, for drawings that compare the positions of a series with each other. */
export function cyclesTogether(cycles: readonly ChartSeries[], label: string): ChartSeries {
  return { label, color: paletteColor(0), points: cycles.flatMap(({ points }) => points) };
}

/** Whether the values of a chart add up to a whole. Where they don't, each of them is the whole at another time. */
function addsUp({ xAxis, yAxis }: ChartData): boolean {
  return isStepMetric(yAxis) && xAxis !== 'pieces' && xAxis !== 'recordingIndex';
}

/** The series as amounts that add up: values that don't become the first one and what changed from each to the next. */
export function amountsOf(config: ChartData, series: ChartSeries[]): ChartSeries[] {
  if (addsUp(config)) return series;
  return series.map((each) => ({
    ...each,
    points: each.points.map((point, i) => ({ ...point, value: point.value - (each.points[i - 1]?.value ?? 0) })),
  }));
}

/** The series as what each comes to. Running means don't add up: the last one is that of the whole recording. */
export function wholesOf({ xAxis, yAxis }: ChartData, series: ChartSeries[]): ChartSeries[] {
  if (xAxis !== 'pieces' || !isStepMetric(yAxis)) return series;
  return series.map((each) => ({ ...each, points: each.points.slice(-1).map((last) => ({ ...last, label: each.label })) }));
}

function cycleLabels(steps: readonly Step[]): string[] {
  const cycles = steps.reduce((most, step) => Math.max(most, step.measurements?.length ?? 0), 0);
  return Array.from({ length: cycles }, (_, cycle) => cycleLabel(cycle));
}

const cycleLabel = (cycle: number) => `Z${cycle + 1}`;

/** The one series of a metric that has no value per step, or none when there is nothing to show. */
function buildSummarySeries(
  config: ChartData,
  steps: readonly Step[],
  hasCurrentData: boolean,
  getRecordingName: RecordingName,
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
      return steps.map(({ name }) => name);
    case 'timeSec':
    case 'timeMin':
      return momentsOf(drawnRecordings(config, recordings)).map((ms) => TIME_TEXTS[config.xAxis]?.(ms) ?? '');
    case 'pieces': {
      const pieces = drawnRecordings(config, recordings).map(({ slots }) => firstCycles(slots).length);
      return Array.from({ length: Math.max(0, ...pieces) }, (_, cycle) => String(cycle + 1));
    }
    default:
      return steps.map((_, place) => String(place + 1));
  }
}

const TIME_TEXTS: Partial<Record<ChartXAxis, (ms: number) => string>> = {
  timeSec: (ms) => formatMetricValue(ms / 1000, 'avgSec'),
  // Exact enough to tell steps of a second or two apart.
  timeMin: (ms) => `${formatNumber(ms / 60000, 2)} ${ownUnit('min')}`,
};

/** How much process time has passed when each step ends, every step taken at its mean; null for one that wasn't timed. */
function stepEnds(slots: readonly MeasurementSlots[]): (number | null)[] {
  let elapsed = 0;
  return slots.map((step) => {
    const { avgMs, count } = slotStats(step);
    elapsed += avgMs;
    return count > 0 ? elapsed : null;
  });
}

/** The times at which a step ends in any of the recordings, in their order. */
function momentsOf(recordings: readonly Recording[]): number[] {
  const ends = recordings.flatMap(({ slots }) => stepEnds(slots)).filter((end) => end !== null);
  return [...new Set(ends)].sort((a, b) => a - b);
}

/** Labels taken from the points themselves, as many as the largest index needs. */
export function pointLabels(series: readonly ChartSeries[]): string[] {
  const points = series.flatMap((each) => each.points);
  const positions = points.reduce((most, { index }) => Math.max(most, index + 1), 0);
  return Array.from({ length: positions }, (_, position) => points.find(({ index }) => index === position)?.label ?? '');
}
