import type { ChartYMetric } from '../db/types';
import { slotCenter, slotWidth, waterfallEnds } from './bars';
import { ChartFrame } from './ChartFrame';
import { formatValue } from './formatMetric';
import { widestText } from './labelLayout';
import { FRAME, PLOT, valueToY } from './plot';
import type { RoundChartProps } from './RadarChart';
import { valueScale } from './ticks';
import { useTextSize } from './useTextSize';

const RISE = '#10b981';
const FALL = '#f43f5e';
const TOTAL = '#3b82f6';
const LINE = 'var(--color-surface-light, #475569)';

/** How the values of the newest recording add up, step by step, to the total in the last bar. */
export function WaterfallChart({ series, xLabels, yAxis, inverted = false }: RoundChartProps & { yAxis?: ChartYMetric }) {
  const frame = useTextSize<HTMLDivElement>(FRAME.width);
  const shown = series.findLast(({ points }) => points.length > 0);
  if (!shown) return null;
  const given = new Map(shown.points.map(({ index, value }) => [index, inverted ? -value : value]));
  // Between the times of one recording lie those of others.
  const positions = shown.joined ? [...given.keys()] : [...xLabels.keys()];
  const ends = waterfallEnds(positions.map((position) => given.get(position) ?? 0));
  const scale = valueScale(ends.flatMap(({ from, to }) => [from, to]));
  const textSize = frame.size(9);
  const bars = ends.map(({ from, to }, i) => {
    const position = positions[i];
    const value = position === undefined ? to : given.get(position);
    const top = valueToY(scale, Math.max(from, to));
    const height = Math.max(valueToY(scale, Math.min(from, to)) - top, 1);
    return {
      i,
      top,
      height,
      end: valueToY(scale, to),
      textY: to >= from ? top - 4 : top + height + textSize + 3,
      color: position === undefined ? TOTAL : to >= from ? RISE : FALL,
      // Not the difference of the ends: its last digits may round another way. None for a gap.
      text: value === undefined ? '' : formatValue(value, yAxis),
    };
  });

  const texts = bars.map(({ text }) => text);
  const slot = slotWidth(bars.length, widestText(texts, textSize) + textSize / 4);
  const width = Math.min(slot * 0.6, 40);
  const drawing = (
    <ChartFrame
      series={[shown]}
      xLabels={[...positions.map((position) => xLabels[position] ?? ''), '∑']}
      yAxis={yAxis}
      text={frame}
      scale={scale}
      plotWidth={Math.max(PLOT.width, Math.round(slot * bars.length))}
      labelX={(position) => slotCenter(position, slot)}
      labelY={Math.max(268, ...bars.map(({ textY }) => textY + textSize))}
      mostLevelLabels={10}
    >
      {bars.map(({ i, top, height, end, textY, color, text }) => {
        const center = slotCenter(i, slot);
        return (
          <g key={i}>
            {i < bars.length - 1 && (
              <line
                x1={center + (text ? width : -width) / 2}
                x2={center + slot - width / 2}
                y1={end}
                y2={end}
                stroke={LINE}
                strokeWidth={0.8}
                strokeDasharray="3 2"
              />
            )}
            {text && (
              <>
                <rect x={center - width / 2} y={top} width={width} height={height} rx={2} fill={color} fillOpacity={0.8} />
                <text x={center} y={textY} textAnchor="middle" fontSize={textSize} fill="var(--chart-label)">
                  {text}
                </text>
              </>
            )}
          </g>
        );
      })}
    </ChartFrame>
  );
  if (series.length === 1) return drawing;
  return (
    <figure>
      {drawing}
      <figcaption className="mt-2 break-words text-center text-soft text-xs">{shown.label}</figcaption>
    </figure>
  );
}
