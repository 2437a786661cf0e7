/*
 * Draws a grid of small line charts, leaving out series without points. Each panel gets a value
 * scale from its own points, so heights can't be compared between panels, while the shared number
 * of positions keeps the same index at the same x in all of them. `Panel` maps indexes and values
 * into a fixed box and hands these two mappings to `Line` and `Dots`.
 */
import type { ScaledChartProps } from './ChartFrame';
import { Drawing } from './Drawing';
import { describeSeries } from './describe';
import { tickText } from './formatMetric';
import { Dots, Line } from './Line';
import { tickOverhang } from './labelLayout';
import { type ChartSeries, withKeys } from './series';
import { valueScale, writtenTicks } from './ticks';

/**
 * These are units of the 280 by 160 box below, not pixels: the plot spans x 50 to 270 and y 15 to
 * 130.
 */
const LEFT = 50;
const RIGHT = 270;
const TICK_TEXT_X = 46;
const BOTTOM = 130;
const HEIGHT = 115;

/** A small line chart of its own for every series. */
export function SmallMultiplesChart({ series, xLabels, yAxis }: ScaledChartProps) {
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      {withKeys(series)
        .filter((each) => each.points.length > 0)
        .map(({ key, ...each }) => (
          <div key={key} className="min-w-0">
            <p className="break-words text-soft text-xs">{each.label}</p>
            <Panel series={each} positions={xLabels.length} yAxis={yAxis} />
          </div>
        ))}
    </div>
  );
}

function Panel({ series, positions, yAxis }: { series: ChartSeries; positions: number; yAxis: ScaledChartProps['yAxis'] }) {
  const scale = valueScale(
    series.points.map((point) => point.value),
    3,
  );
  // Turns the text height into a distance in values, the unit of the ticks: size 9 on a range of
  // 10 is 9 / 115 * 10, about 0.78.
  const written = (textSize: number) => writtenTicks(scale.ticks, (textSize / HEIGHT) * scale.range);
  // Stays parallel to `scale.ticks`, empty texts included, because the drawing looks them up by
  // the tick's index.
  const tickTexts = scale.ticks.map((tick) => tickText(tick, yAxis));
  // With 5 positions, index 2 stands at 50 + 2 / 4 * 220 = 160. The least divisor of 1 puts a
  // single position at the left edge instead of dividing by 0.
  const x = (index: number) => LEFT + (index / Math.max(positions - 1, 1)) * (RIGHT - LEFT);
  // SVG's y grows downwards, so the value is subtracted from the bottom: 5 on a scale from 0 to 10
  // stands at 72.5.
  const y = (value: number) => BOTTOM - ((value - scale.bottom) / scale.range) * HEIGHT;
  return (
    <Drawing
      label={describeSeries([series], yAxis)}
      box={[0, 0, 280, 160]}
      overhang={(size) => ({ before: tickOverhang(tickTexts, size(9), TICK_TEXT_X) })}
    >
      {(size) => (
        <>
          {scale.ticks.map((tick, i) => (
            <g key={tick}>
              <line
                x1={LEFT}
                x2={RIGHT}
                y1={y(tick)}
                y2={y(tick)}
                stroke="var(--chart-grid)"
                strokeWidth={0.5}
                strokeDasharray="3 3"
              />
              <text
                x={TICK_TEXT_X}
                y={y(tick) + 3}
                textAnchor="end"
                fontSize={size(9)}
                className="font-mono"
                fill="var(--chart-label)"
              >
                {written(size(9)).has(tick) && tickTexts[i]}
              </text>
            </g>
          ))}
          <Line series={series} x={x} y={y} />
          <Dots series={series} x={x} y={y} radius={2.5} outline={1} />
          <line x1={LEFT} x2={RIGHT} y1={y(0)} y2={y(0)} stroke="var(--chart-axis)" strokeWidth={0.5} />
        </>
      )}
    </Drawing>
  );
}
