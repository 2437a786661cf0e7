import type { ChartType, ChartXAxis, ChartYMetric } from '../db/types';

/** The fixed widgets in their default order. */
export const defaultWidgetOrder = ['header', 'kpis', 'kpiTable', 'barChart', 'sparkline', 'gauge', 'coaching'] as const;
export type FixedWidget = (typeof defaultWidgetOrder)[number];

export const maxDynamicWidgets = 10;

export const TABLE_TEMPLATES = [
  'cycleTimes',
  'stepComparison',
  'kpiOverview',
  'istZiel',
  'coaching',
  'bottleneck',
  'taktTime',
  'valueStream',
] as const;
export type TableTemplate = (typeof TABLE_TEMPLATES)[number];

export interface WidgetChartConfig {
  chartType: ChartType;
  xAxis: ChartXAxis;
  yAxis: ChartYMetric;
}

/** One widget that the user added. */
export interface WidgetConfig {
  id: string;
  type: 'table' | 'chart' | 'method';
  /** The table's template, the chart type it was added with, or "method". */
  template: string;
  chartConfig?: WidgetChartConfig;
  methodId?: string;
  /** Positions of the ticked lines of a method. */
  checkedSteps?: number[];
  /** Chosen columns of a table; absent means the template's own. */
  columns?: string[];
  createdAt: number;
}

export type NewWidget = Omit<WidgetConfig, 'id' | 'createdAt'>;

export const isFixedWidget = (id: string): id is FixedWidget => (defaultWidgetOrder as readonly string[]).includes(id);

export function isDynamicWidget(id: string): boolean {
  return id.startsWith('dyn_');
}

export function methodWidgetId(methodId: string): string {
  return `dyn_method_${methodId}`;
}
