/*
 * Draws series as lines with dots, either together in one frame or as a grid of small charts with
 * one series each. The frame receives all values and hands back a plot, whose two functions turn
 * positions and values into coordinates for lines and dots alike. The small charts reuse the large
 * one with a single series, so each frame is given the values of its own series alone.
 */
import { ChartFrame, type ScaledChartProps } from './ChartFrame';
import { linePathSegments } from './geometry';
import type { Plot } from './plot';
import { type ChartSeries, withKeys } from './series';

export function LineChart(chart: ScaledChartProps) {
  // Keyed once, so that a series has the same key among the lines and among the dots.
  const lines = withKeys(chart.series);
  const values = lines.flatMap(({ points }) => points.map(({ value }) => value));
  // The frame has nothing to scale by when no series has a point.
  if (values.length === 0) return null;
  // SVG paints in document order: with all lines first and all dots after them, no line crosses
  // over the dot of another series.
  return (
    <ChartFrame {...chart} values={values} mostLevelLabels={15}>
      {(plot) => (
        <>
          {lines.map(({ key, ...series }) => (
            <Line key={key} series={series} plot={plot} />
          ))}
          {lines.map(({ key, ...series }) => (
            <Dots key={key} series={series} plot={plot} />
          ))}
        </>
      )}
    </ChartFrame>
  );
}

/** A small chart of its own for every series. The positions stand as in the others, without their labels. */
export function SmallMultiplesChart({ series, xLabels, yAxis }: ScaledChartProps) {
  // Blank texts and not an empty list: there is still one entry for each position.
  const unlabelled = xLabels.map(() => '');
  return (
    <div className="mt-4 grid gap-4 sm:grid-cols-2">
      {withKeys(series)
        .filter(({ points }) => points.length > 0)
        .map(({ key, ...each }) => (
          <div key={key} className="min-w-0">
            <p className="break-words text-soft text-xs">{each.label}</p>
            <LineChart series={[each]} xLabels={unlabelled} yAxis={yAxis} />
          </div>
        ))}
    </div>
  );
}

/**
 * The plot is shared by all series of a frame; a line and its dots meet because both use it.
 */
interface LineProps {
  series: ChartSeries;
  plot: Plot;
}

/** The line of one series, broken where a position is missing. */
function Line({ series, plot }: LineProps) {
  // The pieces are joined into one path, so a gap in the series doesn't need an element of its
  // own.
  return (
    <path
      d={linePathSegments(series, plot.x, plot.y).join(' ')}
      fill="none"
      stroke={series.color}
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
      opacity={0.9}
    />
  );
}

/** A dot on every point whose value is not 0. */
function Dots({ series, plot }: LineProps) {
  // A value of 0 loses its dot but stays a point of the line. The index serves as the key, so it
  // has to be unique within a series.
  return series.points
    .filter((point) => point.value !== 0)
    .map(({ index, value }) => (
      <circle
        key={index}
        cx={plot.x(index)}
        cy={plot.y(value)}
        r={3.5}
        fill={series.color}
        stroke="var(--chart-dot-stroke)"
        strokeWidth={1.5}
      />
    ));
}
