import type { ReactNode } from 'react';
import type { ChartYMetric } from '../db/types';
import { arrangeLabels } from './axisLabels';
import { describeSeries } from './describe';
import { formatMetricValue, isExactTick } from './formatMetric';
import { FRAME, PLOT, valueToY } from './plot';
import { type ChartSeries, shorten } from './series';
import type { Scale } from './ticks';
import { useTextSize } from './useTextSize';

const LABEL_SIZE = 11;
const LONGEST_LABEL = 16;
const TURNED_LABEL_Y = 280;
const TICK_TEXT_X = PLOT.left - 8;
const MONOSPACED_WIDTH = 0.6;

export interface ScaledChartProps {
  series: readonly ChartSeries[];
  xLabels: readonly string[];
  yAxis: ChartYMetric;
}

interface ChartFrameProps extends ScaledChartProps {
  scale: Scale;
  labelX: (position: number) => number;
  labelY: number;
  /** With more labels than this they are turned, even if they would fit. */
  mostLevelLabels: number;
  children: ReactNode;
}

/** The frame of the charts with a value scale: grid, labels and axes around the data. */
export function ChartFrame({ series, xLabels, yAxis, scale, labelX, labelY, mostLevelLabels, children }: ChartFrameProps) {
  const { svg, size } = useTextSize(FRAME.width);
  const shownLabels = xLabels.map((text) => shorten(text, LONGEST_LABEL));
  const layout = arrangeLabels(shownLabels, labelX(1) - labelX(0), size(LABEL_SIZE), mostLevelLabels);
  const ticks = scale.ticks.map((value) => ({
    value,
    y: valueToY(scale, value),
    text: isExactTick(value, yAxis) ? formatMetricValue(value, yAxis) : '',
  }));
  const widestTick = ticks.reduce((most, { text }) => Math.max(most, text.length * size(LABEL_SIZE) * MONOSPACED_WIDTH), 0);
  // The frame grows where its texts need more room than its margins have.
  const beside = Math.max(0, widestTick - TICK_TEXT_X);
  const below = layout.turned ? Math.max(0, TURNED_LABEL_Y + layout.depth + 4 - FRAME.height) : 0;
  return (
    <svg
      ref={svg}
      role="img"
      aria-label={describeSeries(series, yAxis)}
      viewBox={`${-beside} 0 ${FRAME.width + beside} ${FRAME.height + below}`}
      className="mt-4 block h-auto w-full select-none overflow-visible"
    >
      {ticks.map(({ value, y, text }) => (
        <g key={value}>
          <line x1={PLOT.left} x2={PLOT.right} y1={y} y2={y} stroke="var(--chart-grid)" strokeWidth={0.5} strokeDasharray="4 4" />
          <text
            x={TICK_TEXT_X}
            y={y + 4}
            textAnchor="end"
            fontSize={size(LABEL_SIZE)}
            className="font-mono"
            fill="var(--chart-label)"
          >
            {text}
          </text>
        </g>
      ))}
      {shownLabels.map((text, position) => {
        if (position % layout.every !== 0) return null;
        const x = labelX(position);
        return (
          <text
            key={x}
            x={x}
            y={layout.turned ? TURNED_LABEL_Y : labelY + size(LABEL_SIZE) - LABEL_SIZE}
            textAnchor={layout.turned ? 'end' : 'middle'}
            transform={layout.turned ? `rotate(-45 ${x} ${TURNED_LABEL_Y})` : undefined}
            fontSize={size(LABEL_SIZE)}
            fill="var(--chart-label)"
          >
            {text}
          </text>
        );
      })}
      {children}
      <path
        d={`M ${PLOT.left} ${PLOT.top} L ${PLOT.left} ${PLOT.bottom} L ${PLOT.right} ${PLOT.bottom}`}
        fill="none"
        stroke="var(--chart-axis)"
        strokeWidth={1}
      />
    </svg>
  );
}
