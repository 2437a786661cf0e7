/*
 * Turns the last series that has points into bars running from one partial sum to the next, plus a
 * closing bar from 0 to the total. `waterfallEnds` computes the ends, and `ChartFrame` receives
 * them as its values and calls back with the slot width and scales for drawing. Gaps keep their
 * slot but get neither bar nor text.
 */
import type { ChartYMetric } from '../db/types';
import { waterfallEnds } from './bars';
import { ChartFrame } from './ChartFrame';
import { formatValue } from './formatMetric';
import { TEXT_SIZE, widestText } from './labelLayout';
import type { RoundChartProps } from './RadarChart';

const RISE = '#10b981';
const FALL = '#f43f5e';
const TOTAL = '#3b82f6';
const LINE = 'var(--color-surface-light, #475569)';

/** How the values of the newest recording add up, step by step, to the total in the last bar. */
export function WaterfallChart({ series, xLabels, yAxis, inverted = false }: RoundChartProps & { yAxis?: ChartYMetric }) {
  const shown = series.findLast(({ points }) => points.length > 0);
  if (!shown) return null;
  // Inverting flips the sign before anything is summed, so the bars, their colours and their texts
  // all follow the flipped values.
  const given = new Map(shown.points.map(({ index, value }) => [index, inverted ? -value : value]));
  // Between the times of one recording lie those of others.
  const positions = shown.joined ? [...given.keys()] : [...xLabels.keys()];
  // A gap adds 0 and leaves the sum as it is: 5, gap, -3 gives 0 to 5, 5 to 5, 5 to 2, then the
  // total 0 to 2.
  const bars = waterfallEnds(positions.map((position) => given.get(position) ?? 0)).map(({ from, to }, i) => {
    // `waterfallEnds` returns one bar more than there are positions; an undefined position
    // therefore marks the total.
    const position = positions[i];
    const value = position === undefined ? to : given.get(position);
    return {
      i,
      from,
      to,
      color: position === undefined ? TOTAL : to >= from ? RISE : FALL,
      // Not the difference of the ends: its last digits may round another way. None for a gap.
      text: value === undefined ? '' : formatValue(value, yAxis),
    };
  });

  // The extra '∑' label matches the total's bar. Both ends of each bar go into `values`, since a
  // partial sum can lie beyond the total. Falling bars carry their text underneath, which needs
  // the room below.
  const drawing = (
    <ChartFrame
      series={[shown]}
      xLabels={[...positions.map((position) => xLabels[position] ?? ''), '∑']}
      yAxis={yAxis}
      values={bars.flatMap(({ from, to }) => [from, to])}
      leastSlot={widestText(bars.map(({ text }) => text)) + TEXT_SIZE / 4}
      below={bars.some(({ from, to }) => to < from) ? TEXT_SIZE : 0}
      mostLevelLabels={10}
    >
      {({ slot, x, y }) => {
        const width = Math.min(slot * 0.6, 40);
        // The connector runs at the height where one bar ends and the next begins. At a gap it
        // starts from the left edge of the missing bar, so the line crosses the empty slot
        // unbroken.
        return bars.map(({ i, from, to, color, text }) => {
          const center = x(i);
          const top = y(Math.max(from, to));
          // A step of 0 would have no height; 1 keeps it visible.
          const height = Math.max(y(Math.min(from, to)) - top, 1);
          return (
            <g key={i}>
              {i < bars.length - 1 && (
                <line
                  x1={center + (text ? width : -width) / 2}
                  x2={center + slot - width / 2}
                  y1={y(to)}
                  y2={y(to)}
                  stroke={LINE}
                  strokeWidth={0.8}
                  strokeDasharray="3 2"
                />
              )}
              {text && (
                <>
                  <rect x={center - width / 2} y={top} width={width} height={height} rx={2} fill={color} fillOpacity={0.8} />
                  <text
                    x={center}
                    y={to >= from ? top - 4 : top + height + TEXT_SIZE}
                    textAnchor="middle"
                    fontSize={TEXT_SIZE}
                    fill="var(--chart-label)"
                  >
                    {text}
                  </text>
                </>
              )}
            </g>
          );
        });
      }}
    </ChartFrame>
  );
  // With several series given, the caption tells which one is drawn.
  if (series.length === 1) return drawing;
  return (
    <figure>
      {drawing}
      <figcaption className="mt-2 break-words text-center text-soft text-xs">{shown.label}</figcaption>
    </figure>
  );
}
