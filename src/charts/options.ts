import {
  CHART_LAYOUT_MODES,
  CHART_TYPES,
  CHART_X_AXES,
  CHART_Y_METRICS,
  type ChartLayoutMode,
  type ChartType,
  type ChartYMetric,
} from '../db/types';
import { ownUnit } from '../i18n/ownWord';
import { recordOf } from '../lib/records';
import { prefixed } from '../lib/text';
import type { SelectOption, SelectOptionGroup } from '../ui/choices';
import { allowedYMetrics, metricGroups, metricUnit } from './metrics';

type Translate = (key: string) => string;

const TYPE_KEYS: Record<ChartType, string> = {
  line: 'chartLine',
  bar: 'chartBar',
  'stacked-bar': 'chartStacked',
  donut: 'chartDonut',
  radar: 'chartRadar',
  'polar-area': 'chartPolarArea',
  waterfall: 'chartWaterfall',
  gauge: 'chartGauge',
  heatmap: 'chartHeatmap',
};

const LAYOUT_KEYS: Record<ChartLayoutMode, string> = {
  overlay: 'layoutOverlay',
  'side-by-side': 'layoutSideBySide',
  stacked: 'layoutStacked',
};

function lookUp(t: Translate, key: string): string {
  return t(`session:analysis.chartDialog.${key}`);
}

export function chartTypeOptions(t: Translate): SelectOption[] {
  return CHART_TYPES.map((value) => ({ value, label: lookUp(t, TYPE_KEYS[value]) }));
}

export function xAxisOptions(t: Translate): SelectOption[] {
  return CHART_X_AXES.map((value) => ({ value, label: lookUp(t, prefixed('x', value)) }));
}

/** The unit in brackets reads as it does behind the figures. Those of time are words in some languages, and stay. */
export function yMetricLabels(t: Translate): Record<ChartYMetric, string> {
  return recordOf(CHART_Y_METRICS, (metric) => {
    const label = lookUp(t, prefixed('y', metric));
    const unit = metricUnit(metric);
    return unit.startsWith('Stk') ? label.replace(/[^(（]+(?=[)）]$)/, ownUnit(unit)) : label;
  });
}

export function layoutModeLabels(t: Translate): Record<ChartLayoutMode, string> {
  return recordOf(CHART_LAYOUT_MODES, (mode) => lookUp(t, LAYOUT_KEYS[mode]));
}

function yAxisOptionGroups(t: Translate): SelectOptionGroup[] {
  const labels = yMetricLabels(t);
  return metricGroups.map(({ group, metrics }) => ({
    group: lookUp(t, `yGroup${group}`),
    options: metrics.map((metric) => ({ value: metric, label: labels[metric] })),
  }));
}

/** The groups cut down to what a chart type accepts. */
export function yAxisOptionGroupsFor(chartType: ChartType, t: Translate): SelectOptionGroup[] {
  const allowed: readonly string[] = allowedYMetrics(chartType);
  return yAxisOptionGroups(t)
    .map(({ group, options }) => ({ group, options: options.filter((option) => allowed.includes(option.value)) }))
    .filter(({ options }) => options.length > 0);
}

/** The label of the current value, or the bare value where a stored one is no longer offered. */
export function optionLabel(options: readonly SelectOption[], value: string): string {
  return options.find((option) => option.value === value)?.label ?? value;
}

/** A radar with fewer than three axes has no surface; bars show the same. */
export function drawnType<T extends ChartType>(chartType: T, positions: number): T | 'bar' {
  return chartType === 'radar' && positions < 3 ? 'bar' : chartType;
}

/** Longer names, for a chart that has no other title. */
const TITLES: Record<ChartType, Record<string, string>> = {
  line: { de: 'Liniendiagramm', en: 'Line Chart' },
  bar: { de: 'Balkendiagramm', en: 'Bar Chart' },
  'stacked-bar': { de: 'Gestapeltes Diagramm', en: 'Stacked Chart' },
  donut: { de: 'Donut-Diagramm', en: 'Donut Chart' },
  radar: { de: 'Radar', en: 'Radar' },
  'polar-area': { de: 'Polarfläche', en: 'Polar Area' },
  waterfall: { de: 'Wasserfall', en: 'Waterfall' },
  gauge: { de: 'Tacho', en: 'Gauge' },
  heatmap: { de: 'Heatmap', en: 'Heatmap' },
};

/** The title of a chart without a name of its own. */
export function chartTypeTitle(chartType: ChartType, language: string, t: Translate): string {
  return TITLES[chartType]?.[language] ?? optionLabel(chartTypeOptions(t), chartType);
}
