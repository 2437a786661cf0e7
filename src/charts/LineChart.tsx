import type { ChartYMetric } from '../db/types';
import { ChartFrame } from './ChartFrame';
import { describeSeries } from './describe';
import { Dots, Line } from './Line';
import { PLOT, valueToY } from './plot';
import { type ChartSeries, withKeys } from './series';
import { valueScale } from './ticks';

export interface ScaledChartProps {
  series: readonly ChartSeries[];
  xLabels: readonly string[];
  yAxis: ChartYMetric;
}

export function LineChart({ series, xLabels, yAxis }: ScaledChartProps) {
  const points = series.flatMap((each) => each.points);
  if (points.length === 0) return null;
  const scale = valueScale(points.map((point) => point.value));
  const x = (index: number) => PLOT.left + (index / Math.max(xLabels.length - 1, 1)) * PLOT.width;
  const y = (value: number) => valueToY(scale, value);
  return (
    <ChartFrame
      label={describeSeries(series, yAxis)}
      scale={scale}
      yAxis={yAxis}
      xLabels={xLabels}
      labelX={x}
      labelY={270}
      mostLevelLabels={15}
    >
      {withKeys(series).map(({ key, ...each }) => (
        <Line key={key} series={each} x={x} y={y} opacity={0.9} />
      ))}
      {withKeys(series).map(({ key, ...each }) => (
        <Dots key={key} series={each} x={x} y={y} radius={3.5} outline={1.5} />
      ))}
    </ChartFrame>
  );
}
