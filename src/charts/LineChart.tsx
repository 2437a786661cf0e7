import { ChartFrame, type ScaledChartProps } from './ChartFrame';
import { Dots, Line } from './Line';
import { FRAME, PLOT, valueToY } from './plot';
import { withKeys } from './series';
import { valueScale } from './ticks';
import { useTextSize } from './useTextSize';

export function LineChart(chart: ScaledChartProps) {
  const { series, xLabels } = chart;
  const text = useTextSize<HTMLDivElement>(FRAME.width);
  const points = series.flatMap((each) => each.points);
  if (points.length === 0) return null;
  const scale = valueScale(points.map((point) => point.value));
  const x = (index: number) => PLOT.left + (index / Math.max(xLabels.length - 1, 1)) * PLOT.width;
  const y = (value: number) => valueToY(scale, value);
  return (
    <ChartFrame {...chart} text={text} scale={scale} labelX={x} labelY={270} mostLevelLabels={15}>
      {withKeys(series).map(({ key, ...each }) => (
        <Line key={key} series={each} x={x} y={y} opacity={0.9} />
      ))}
      {withKeys(series).map(({ key, ...each }) => (
        <Dots key={key} series={each} x={x} y={y} radius={3.5} outline={1.5} />
      ))}
    </ChartFrame>
  );
}
