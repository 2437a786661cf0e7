import type { ReactNode } from 'react';
import type { ChartYMetric } from '../db/types';
import { AxisLabels } from './AxisLabels';
import { Drawing } from './Drawing';
import { describeSeries } from './describe';
import { tickText } from './formatMetric';
import { TEXT_SIZE } from './labelLayout';
import { layOutPlot, type Plot } from './plot';
import type { ChartSeries } from './series';
import { valueScale, writtenTicks } from './ticks';

export interface ScaledChartProps {
  series: readonly ChartSeries[];
  xLabels: readonly string[];
  /** Whose unit the values have; without it they have none. */
  yAxis?: ChartYMetric;
}

interface ChartFrameProps extends ScaledChartProps {
  /** What the scale has to hold. */
  values: readonly number[];
  leastSlot?: number;
  mostLevelLabels: number;
  below?: number;
  children: (plot: Plot) => ReactNode;
}

/** The frame of the charts with a value scale: grid, labels and axes around the data. */
export function ChartFrame({ series, xLabels, yAxis, values, children, ...wishes }: ChartFrameProps) {
  const scale = valueScale(values);
  const tickTexts = scale.ticks.map((tick) => tickText(tick, yAxis));
  return (
    <Drawing
      label={describeSeries(series, yAxis)}
      draw={(place) => {
        const { plot, labels, labelY, ticksX, ...size } = layOutPlot(place, { ...wishes, scale, tickTexts, xLabels });
        const { left, right, top, bottom, x, y } = plot;
        const written = writtenTicks(scale.ticks, (TEXT_SIZE / (bottom - top)) * scale.range);
        const content = (
          <>
            <g stroke="var(--chart-grid)" strokeWidth={0.5} strokeDasharray="4 4">
              {scale.ticks.map((tick) => (
                <line key={tick} x1={left} x2={right} y1={y(tick)} y2={y(tick)} />
              ))}
            </g>
            <g textAnchor="end" fontSize={TEXT_SIZE} className="font-mono" fill="var(--chart-label)">
              {scale.ticks.map(
                (tick, i) =>
                  written.has(tick) && (
                    <text key={tick} x={ticksX} y={y(tick) + 4}>
                      {tickTexts[i]}
                    </text>
                  ),
              )}
            </g>
            <AxisLabels layout={labels} x={x} y={labelY} />
            {children(plot)}
            <path
              d={`M ${left} ${top} L ${left} ${bottom} L ${right} ${bottom} M ${left} ${y(0)} L ${right} ${y(0)}`}
              fill="none"
              stroke="var(--chart-axis)"
              strokeWidth={1}
            />
          </>
        );
        return { ...size, content };
      }}
    />
  );
}
