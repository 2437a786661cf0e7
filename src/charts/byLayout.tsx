/*
 * Picks the chart component for a layout mode and passes it the other props, without the mode.
 */
import type { ChartLayoutMode } from '../db/types';
import { GroupedBarChart, StackedBarChart } from './BarCharts';
import type { ScaledChartProps } from './ChartFrame';
import { LineChart, SmallMultiplesChart } from './LineChart';

interface LayoutProps extends ScaledChartProps {
  layoutMode: ChartLayoutMode;
}

export function LineChartByLayout({ layoutMode, ...chart }: LayoutProps) {
  // Modes other than 'side-by-side' fall back to the single chart, as those other than 'stacked'
  // do for bars.
  return layoutMode === 'side-by-side' ? <SmallMultiplesChart {...chart} /> : <LineChart {...chart} />;
}

export function BarChartByLayout({ layoutMode, ...chart }: LayoutProps) {
  return layoutMode === 'stacked' ? <StackedBarChart {...chart} /> : <GroupedBarChart {...chart} />;
}
