import { type Bar, groupedBars, LEAST_STACK_SLOT, leastGroupSlot, stackedBars } from './bars';
import { ChartFrame, type ScaledChartProps } from './ChartFrame';
import type { ChartSeries } from './series';

export function GroupedBarChart(props: ScaledChartProps) {
  if (props.series.every((each) => each.points.length === 0)) return null;
  return <BarFrame {...props} leastSlot={leastGroupSlot(props.series)} layOut={groupedBars} />;
}

export function StackedBarChart(props: ScaledChartProps) {
  return <BarFrame {...props} leastSlot={LEAST_STACK_SLOT} layOut={stackedBars} />;
}

interface BarFrameProps extends ScaledChartProps {
  leastSlot: number;
  layOut: (series: readonly ChartSeries[], slot: number) => Bar[];
}

function BarFrame({ layOut, ...chart }: BarFrameProps) {
  const ends = layOut(chart.series, chart.leastSlot).map(({ to }) => to);
  return (
    <ChartFrame {...chart} values={ends} mostLevelLabels={10}>
      {({ left, slot, y }) =>
        layOut(chart.series, slot).map(({ key, x, width, from, to, color }) => {
          const height = Math.max(Math.abs(y(to) - y(from)), 1);
          return (
            <rect
              key={key}
              x={left + x}
              y={to < from ? y(from) : y(from) - height}
              width={width}
              height={height}
              rx={1}
              fill={color}
              opacity={0.85}
            />
          );
        })
      }
    </ChartFrame>
  );
}
