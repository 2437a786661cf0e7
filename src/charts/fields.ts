import type { ChartConfig, ChartType } from '../db/types';
import { allowedLayoutModes, allowedYMetrics } from './metrics';

/** What the chart dialog asks for. */
export type ChartForm = Pick<ChartConfig, 'name' | 'chartType' | 'xAxis' | 'yAxis' | 'layoutMode'>;

/** The form with another chart type. A metric or layout which that type does not accept gives way to its default. */
export function withChartType(form: ChartForm, chartType: ChartType): ChartForm {
  const metrics = allowedYMetrics(chartType);
  const layouts = allowedLayoutModes(chartType);
  return {
    ...form,
    chartType,
    yAxis: metrics.includes(form.yAxis) ? form.yAxis : (metrics[0] ?? form.yAxis),
    layoutMode: layouts.includes(form.layoutMode) ? form.layoutMode : (layouts[0] ?? form.layoutMode),
  };
}

export function initialForm(existing?: ChartConfig): ChartForm {
  const { name = '', chartType = 'line', xAxis = 'stepNr', yAxis = 'avgSec', layoutMode = 'overlay' } = existing ?? {};
  return withChartType({ name, chartType, xAxis, yAxis, layoutMode }, chartType);
}
