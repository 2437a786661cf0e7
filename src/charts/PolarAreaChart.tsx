/*
 * Draws each value as a sector of a circle whose radius stands for the amount. All series share
 * one scale and the same equal angles, so sectors of different series at one position lie over
 * each other from the centre, and their translucent fill lets the lower ones show through. Points
 * with the value 0 get no sector, even when inverted.
 */
import { ChartLegend } from './ChartLegend';
import { describeSeries } from './describe';
import { onCircle, polarSectorPath } from './geometry';
import type { RoundChartProps } from './RadarChart';
import { RoundDrawing } from './RoundDrawing';
import { withKeys } from './series';

const CENTER = { x: 200, y: 200 };
const RADIUS = 150;
/**
 * Keeps a very small amount visible as a sector.
 */
const LEAST_RADIUS = 4;

export function PolarAreaChart({ series, xLabels, inverted = false }: RoundChartProps) {
  const positions = xLabels.length;
  if (series.length === 0 || positions === 0) return null;
  // In degrees: eight positions give 45 each, and position 2 runs from 90 to 135.
  const sector = 360 / positions;
  const points = series.flatMap((each) => each.points);
  // The largest amount of all series, or 1 where all are 0, so that the division below has a
  // divisor.
  const full = points.reduce((most, { value }) => Math.max(most, Math.abs(value)), 0) || 1;
  // The radius grows with the amount, not the area. With a largest amount of 80, 20 reaches 37.5
  // and 1 would reach 1.9 but is raised to 4. Inverted, 20 reaches 112.5 and 80 falls to the least
  // radius.
  const radiusOf = (value: number) => {
    const fraction = Math.abs(value) / full;
    return Math.max((inverted ? 1 - fraction : fraction) * RADIUS, LEAST_RADIUS);
  };
  // The labels start half a step on, because a sector spans from its own spoke to the next and its
  // label belongs in the middle.
  return (
    <div>
      <RoundDrawing label={describeSeries(series)} radius={RADIUS} texts={xLabels} start={0.5}>
        <g fill="none" stroke="var(--color-surface-light, #334155)" strokeWidth={0.5}>
          {[0.25, 0.5, 0.75, 1].map((part) => (
            <circle key={part} cx={CENTER.x} cy={CENTER.y} r={part * RADIUS} strokeDasharray="3 3" opacity={0.4} />
          ))}
          {xLabels
            .map((_, i) => onCircle(CENTER, RADIUS, i * sector))
            .map(({ x, y }) => (
              <line key={`${x} ${y}`} x1={CENTER.x} y1={CENTER.y} x2={x} y2={y} opacity={0.3} />
            ))}
        </g>
        {withKeys(series).map(({ key, color, points: own }) => (
          <g key={key} fill={color} fillOpacity={0.25} stroke={color} strokeWidth={1}>
            {own
              .filter(({ index, value }) => value !== 0 && index < positions)
              .map(({ index, value }) => (
                <path
                  key={index}
                  d={polarSectorPath(CENTER.x, CENTER.y, radiusOf(value), index * sector, (index + 1) * sector)}
                />
              ))}
          </g>
        ))}
      </RoundDrawing>
      {series.length > 1 && <ChartLegend entries={series} />}
    </div>
  );
}
