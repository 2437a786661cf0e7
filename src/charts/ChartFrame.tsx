import type { ReactNode } from 'react';
import type { ChartYMetric } from '../db/types';
import { AxisLabels } from './AxisLabels';
import { describeSeries } from './describe';
import { tickText } from './formatMetric';
import { arrangeLabels, labelReach, tickOverhang } from './labelLayout';
import { chartMargins, FRAME, PLOT, valueToY } from './plot';
import { SidewaysScroll } from './SidewaysScroll';
import type { ChartSeries } from './series';
import { type Scale, writtenTicks } from './ticks';
import type { useTextSize } from './useTextSize';

const LABEL_SIZE = 11;
const TURNED_LABEL_Y = 280;
const TICK_TEXT_X = PLOT.left - 8;

export interface ScaledChartProps {
  series: readonly ChartSeries[];
  xLabels: readonly string[];
  /** Whose unit the values have; without it they have none. */
  yAxis?: ChartYMetric;
}

interface ChartFrameProps extends ScaledChartProps {
  /** Of a drawing as wide as the usual frame. */
  text: ReturnType<typeof useTextSize<HTMLDivElement>>;
  scale: Scale;
  /** Wider than usual where the data need it; the drawing then scrolls sideways. */
  plotWidth?: number;
  labelX: (position: number) => number;
  labelY: number;
  /** With more labels than this they are turned, even if they would fit. */
  mostLevelLabels: number;
  children: ReactNode;
}

/** The frame of the charts with a value scale: grid, labels and axes around the data. */
export function ChartFrame({
  series,
  xLabels,
  yAxis,
  text: { element, size },
  scale,
  plotWidth = PLOT.width,
  labelX,
  labelY,
  mostLevelLabels,
  children,
}: ChartFrameProps) {
  const right = PLOT.left + plotWidth;
  const width = right + chartMargins.right;
  const layout = arrangeLabels(xLabels, labelX(1) - labelX(0), size(LABEL_SIZE), mostLevelLabels);
  const tickTexts = scale.ticks.map((tick) => tickText(tick, yAxis));
  const zero = valueToY(scale, 0);
  const written = writtenTicks(scale.ticks, (size(LABEL_SIZE) / PLOT.height) * scale.range);
  const reach = labelReach(labelX, size(LABEL_SIZE), layout);
  const firstLineY = layout.turned ? Math.max(labelY, TURNED_LABEL_Y) : labelY + size(LABEL_SIZE) - LABEL_SIZE;
  // The frame grows where its texts need more room than its margins have.
  const before = Math.max(tickOverhang(tickTexts, size(LABEL_SIZE), TICK_TEXT_X), -reach.left);
  const behind = Math.max(0, reach.right - width);
  const below = Math.max(0, firstLineY + reach.down + 4 - FRAME.height);
  const drawing = (
    <svg
      role="img"
      aria-label={describeSeries(series, yAxis)}
      viewBox={`${-before} 0 ${before + width + behind} ${FRAME.height + below}`}
      className="block h-auto select-none overflow-visible"
      style={{ width: `${(width / FRAME.width) * 100}%` }}
    >
      {scale.ticks.map((tick, i) => (
        <g key={tick}>
          <line
            x1={PLOT.left}
            x2={right}
            y1={valueToY(scale, tick)}
            y2={valueToY(scale, tick)}
            stroke="var(--chart-grid)"
            strokeWidth={0.5}
            strokeDasharray="4 4"
          />
          <text
            x={TICK_TEXT_X}
            y={valueToY(scale, tick) + 4}
            textAnchor="end"
            fontSize={size(LABEL_SIZE)}
            className="font-mono"
            fill="var(--chart-label)"
          >
            {written.has(tick) && tickTexts[i]}
          </text>
        </g>
      ))}
      <AxisLabels layout={layout} x={labelX} y={firstLineY} size={size(LABEL_SIZE)} />
      {children}
      <path
        d={`M ${PLOT.left} ${PLOT.top} L ${PLOT.left} ${PLOT.bottom} L ${right} ${PLOT.bottom} M ${PLOT.left} ${zero} L ${right} ${zero}`}
        fill="none"
        stroke="var(--chart-axis)"
        strokeWidth={1}
      />
    </svg>
  );
  return (
    <div ref={element} className="mt-4">
      {plotWidth > PLOT.width ? <SidewaysScroll>{drawing}</SidewaysScroll> : drawing}
    </div>
  );
}
