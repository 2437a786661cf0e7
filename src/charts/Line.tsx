import { linePathSegments } from './geometry';
import type { ChartSeries } from './series';

interface LineProps {
  series: ChartSeries;
  x: (index: number) => number;
  y: (value: number) => number;
}

/** The line of one series, broken where a position is missing. */
export function Line({ series, x, y, opacity = 1 }: LineProps & { opacity?: number }) {
  return (
    <path
      d={linePathSegments(series, x, y).join(' ')}
      fill="none"
      stroke={series.color}
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
      opacity={opacity}
    />
  );
}

/** A dot on every point whose value is not 0. */
export function Dots({ series, x, y, radius, outline }: LineProps & { radius: number; outline: number }) {
  return series.points
    .filter((point) => point.value !== 0)
    .map(({ index, value }) => (
      <circle
        key={index}
        cx={x(index)}
        cy={y(value)}
        r={radius}
        fill={series.color}
        stroke="var(--chart-dot-stroke)"
        strokeWidth={outline}
      />
    ));
}
