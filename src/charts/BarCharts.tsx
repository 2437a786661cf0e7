import { type BarLayout, groupedBars, slotCenter, stackedBars } from './bars';
import { ChartFrame, type ScaledChartProps } from './ChartFrame';
import { FRAME, PLOT, valueToY } from './plot';
import { valueScale } from './ticks';
import { useTextSize } from './useTextSize';

export function GroupedBarChart(props: ScaledChartProps) {
  if (props.series.every((each) => each.points.length === 0)) return null;
  return <BarFrame {...props} {...groupedBars(props.series, props.xLabels.length)} />;
}

export function StackedBarChart(props: ScaledChartProps) {
  return <BarFrame {...props} {...stackedBars(props.series, props.xLabels.length)} />;
}

function BarFrame({ bars, slot, ...chart }: ScaledChartProps & BarLayout) {
  const text = useTextSize<HTMLDivElement>(FRAME.width);
  const scale = valueScale(bars.map((bar) => bar.to));
  const plotWidth = Math.max(PLOT.width, Math.round(slot * chart.xLabels.length));
  return (
    <ChartFrame
      {...chart}
      text={text}
      scale={scale}
      plotWidth={plotWidth}
      labelX={(position) => slotCenter(position, slot)}
      labelY={268}
      mostLevelLabels={10}
    >
      {bars.map(({ key, x, width, from, to, color }) => {
        const start = valueToY(scale, from);
        const height = Math.max(Math.abs(valueToY(scale, to) - start), 1);
        return (
          <rect
            key={key}
            x={x}
            y={to < from ? start : start - height}
            width={width}
            height={height}
            rx={1}
            fill={color}
            opacity={0.85}
          />
        );
      })}
    </ChartFrame>
  );
}
