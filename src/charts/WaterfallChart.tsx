import type { ChartYMetric } from '../db/types';
import { shortenApart } from '../lib/text';
import { everyNth, readableSize, widestText } from './axisLabels';
import { waterfallEnds } from './bars';
import { Drawing } from './Drawing';
import { describeSeries, formatValue } from './describe';
import { isExactTick } from './formatMetric';
import { FRAME, PLOT } from './plot';
import type { RoundChartProps } from './RadarChart';
import { niceTicks } from './ticks';

const RISE = '#10b981';
const FALL = '#f43f5e';
const TOTAL = '#3b82f6';
const TICK_TEXT_X = 59;
const LINE = 'var(--color-surface-light, #475569)';

/** How the values of the newest recording add up, step by step, to the total in the last bar. */
export function WaterfallChart({ series, xLabels, yAxis, inverted = false }: RoundChartProps & { yAxis?: ChartYMetric }) {
  const shown = series.findLast(({ points }) => points.length > 0);
  if (!shown) return null;
  const given = new Map(shown.points.map(({ index, value }) => [index, inverted ? -value : value]));
  const ends = waterfallEnds(xLabels.map((_, i) => given.get(i) ?? 0));

  const heights = ends.flatMap(({ from, to }) => [from, to]);
  const low = heights.reduce((a, b) => Math.min(a, b), 0);
  const span = heights.reduce((a, b) => Math.max(a, b), 0) - low || 1;
  const ticks = [...new Set(niceTicks(span))];
  const tickTexts = ticks.map((tick) => (!yAxis || isExactTick(tick, yAxis) ? formatValue(low + tick, yAxis) : ''));
  const full = Math.max(ticks.at(-1) ?? 0, span);
  const y = (value: number) => PLOT.bottom - ((value - low) / (full + 0.001)) * PLOT.height;

  const slot = PLOT.width / ends.length;
  const width = Math.min(slot * 0.6, 40);
  const labels = [...shortenApart(xLabels, 8), '∑'];
  const bars = ends.map(({ from, to }, i) => {
    const isTotal = i === xLabels.length;
    return {
      i,
      isGap: !isTotal && !given.has(i),
      from,
      to,
      center: PLOT.left + (i + 0.5) * slot,
      color: isTotal ? TOTAL : to >= from ? RISE : FALL,
      label: labels[i] ?? '',
      // Not the difference of the ends: its last digits may round another way.
      text: formatValue(given.get(i) ?? to, yAxis),
    };
  });
  const drawing = (
    <Drawing
      label={describeSeries([shown], yAxis)}
      box={[0, -10, FRAME.width, FRAME.height + 10]}
      textsBefore={(size) => widestText(tickTexts, size(9)) - TICK_TEXT_X}
    >
      {(size) => {
        const texts = bars.flatMap(({ label, text }) => [label, text]);
        const textSize = readableSize(texts, size(9), slot);
        const isWritten = everyNth(widestText(texts, textSize) / slot, bars.length - 1);
        return (
          <>
            {ticks.map((tick, i) => (
              <g key={tick}>
                <line
                  x1={PLOT.left}
                  x2={PLOT.right}
                  y1={y(low + tick)}
                  y2={y(low + tick)}
                  stroke={LINE}
                  strokeWidth={0.5}
                  opacity={0.4}
                />
                <text x={TICK_TEXT_X} y={y(low + tick) + 3} textAnchor="end" fontSize={size(9)} fill="var(--chart-label)">
                  {tickTexts[i]}
                </text>
              </g>
            ))}
            <line x1={PLOT.left} x2={PLOT.right} y1={y(0)} y2={y(0)} stroke={LINE} strokeWidth={1} />
            {bars.slice(0, -1).map(({ i, isGap, to, center }) => (
              <line
                key={i}
                x1={isGap ? center - width / 2 : center + width / 2}
                x2={center + slot - width / 2}
                y1={y(to)}
                y2={y(to)}
                stroke={LINE}
                strokeWidth={0.8}
                strokeDasharray="3 2"
              />
            ))}
            {bars.map(({ i, isGap, from, to, center, color, label, text }) => {
              const top = y(Math.max(from, to));
              const height = Math.max(y(Math.min(from, to)) - top, 1);
              return (
                <g key={i} fontSize={textSize} textAnchor="middle" fill="var(--chart-label)">
                  {!isGap && (
                    <rect x={center - width / 2} y={top} width={width} height={height} rx={2} fill={color} fillOpacity={0.8} />
                  )}
                  {(isWritten(i) || i === xLabels.length) && (
                    <>
                      <text x={center} y={to >= from ? top - 4 : top + height + textSize + 3}>
                        {!isGap && text}
                      </text>
                      <text x={center} y={292}>
                        {label}
                      </text>
                    </>
                  )}
                </g>
              );
            })}
          </>
        );
      }}
    </Drawing>
  );
  if (series.length === 1) return drawing;
  return (
    <figure>
      {drawing}
      <figcaption className="break-words text-center text-soft text-xs">{shown.label}</figcaption>
    </figure>
  );
}
