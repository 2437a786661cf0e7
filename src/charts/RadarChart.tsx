/*
 * Draws each series as a polygon on a radar with one axis for each x label. Every axis is first
 * given its own scale across all series, then values become points at a percentage of the radius,
 * and these points serve both as dots and as corners. Distances can therefore be compared between
 * series on one axis, but not between axes.
 */
import { ChartLegend } from './ChartLegend';
import { describeSeries } from './describe';
import { LEAST_PCT, polygonText, radarPoint } from './geometry';
import { RadarGrid, RoundDrawing } from './RoundDrawing';
import { type ChartSeries, withKeys } from './series';

/**
 * Shared with the other charts that take series by positions. The index of a point refers to a
 * place in the labels.
 */
export interface RoundChartProps {
  series: readonly ChartSeries[];
  xLabels: readonly string[];
  inverted?: boolean;
}

/** The full deflection of each axis: a fifth more than its largest amount. */
function radarScales(series: readonly ChartSeries[], axes: number): number[] {
  // Starts at 0, so an axis without points ends up with the scale 1 below and not with 0 as a
  // divisor.
  const largest = new Array<number>(axes).fill(0);
  for (const { index, value } of series.flatMap((each) => each.points)) {
    if (index < axes) largest[index] = Math.max(largest[index] ?? 0, Math.abs(value));
  }
  return largest.map((value) => value * 1.2 || 1);
}

export function RadarChart({ series, xLabels, inverted = false }: RoundChartProps) {
  const axes = xLabels.length;
  // Two axes or fewer would give a line or a point instead of an area.
  if (axes < 3 || series.length === 0) return null;
  const scales = radarScales(series, axes);
  const vertex = (axis: number, value: number) => {
    // A largest amount of 50 has the scale 60 and so lands at 83.3 %, or at 16.7 % when inverted.
    // The lower limit below holds for both directions.
    const pct = Math.min((Math.abs(value) / (scales[axis] ?? 1)) * 100, 100);
    return radarPoint(axis, axes, Math.max(inverted ? 100 - pct : pct, LEAST_PCT));
  };
  const shapes = withKeys(series).map(({ key, color, points, joined }) => {
    const dots = new Map(points.map(({ index, value }) => [index, vertex(index, value)]));
    // A joined series connects just the points it has, in their order. Otherwise the outline
    // visits all axes and dips to the least percentage where a point is missing; no dot is drawn
    // there, which tells a gap from a small value.
    const outline = joined ? [...dots.values()] : xLabels.map((_, axis) => dots.get(axis) ?? radarPoint(axis, axes, LEAST_PCT));
    return { key, color, dots: [...dots], outline: polygonText(outline) };
  });
  return (
    <div>
      <RoundDrawing label={describeSeries(series)} texts={xLabels}>
        <RadarGrid count={axes} />
        {shapes.map(({ key, color, outline, dots }) => (
          <g key={key} fill={color}>
            <polygon points={outline} fillOpacity={0.1} stroke={color} strokeWidth={1.5} />
            {dots.map(([index, { x, y }]) => (
              <circle key={index} cx={x} cy={y} r={3} />
            ))}
          </g>
        ))}
      </RoundDrawing>
      {series.length > 1 && <ChartLegend entries={series} />}
    </div>
  );
}
