import { formatNumber } from '../i18n/format';
import { clampNumber, shortenApart } from '../lib/text';
import { everyNth, fittingSize, readableSize, widestText } from './axisLabels';
import { Drawing } from './Drawing';
import { describeSeries } from './describe';
import { heatmapColor } from './geometry';
import type { RoundChartProps } from './RadarChart';
import { SidewaysScroll } from './SidewaysScroll';
import { withKeys } from './series';

export const heatmapMargins = { top: 10, right: 20, bottom: 40, left: 80 };
const LEGEND_WIDTH = 40;
/** With less room than for this scale it scrolls. */
const LEAST_SCALE = 0.65;
const LEGEND_STEPS = Array.from({ length: 20 }, (_, k) => k / 19);

/** A grid of series by x positions, coloured from the smallest value to the largest. */
export function HeatmapChart({ series, xLabels, inverted = false }: RoundChartProps) {
  const columns = xLabels.length;
  if (series.length === 0 || columns === 0) return null;
  const values = series.flatMap((each) => each.points.map((point) => point.value));
  const lowest = values.length > 0 ? values.reduce((a, b) => Math.min(a, b)) : 0;
  const highest = values.length > 0 ? values.reduce((a, b) => Math.max(a, b)) : 1;
  const range = highest - lowest || 1;

  const { top, right, bottom, left } = heatmapMargins;
  const cellWidth = clampNumber(500 / columns, 30, 60);
  const cellHeight = clampNumber(300 / series.length, 20, 40);
  const gridHeight = series.length * cellHeight;
  const width = left + columns * cellWidth + right + LEGEND_WIDTH;
  const legendX = left + columns * cellWidth + 12;
  const rowLabels = shortenApart(
    series.map(({ label }) => label),
    10,
  );
  const rows = withKeys(series).map(({ key, points }) => {
    const given = new Map(points.map(({ index, value }) => [index, value]));
    return {
      key,
      y: top + key * cellHeight,
      cells: xLabels.flatMap((_, column) => {
        const value = given.get(column);
        return value === undefined ? [] : [{ x: left + column * cellWidth, value }];
      }),
    };
  });
  const ends = [formatNumber(highest, 1), formatNumber(lowest, 1)];
  const columnLabels = shortenApart(xLabels, 6);
  return (
    <SidewaysScroll>
      <Drawing
        label={describeSeries(series)}
        box={[0, 0, width, top + gridHeight + bottom]}
        maxWidth={width}
        minWidth={width * LEAST_SCALE}
      >
        {(size) => {
          const rowLabelSize = fittingSize(rowLabels, size(9), left - 8);
          const columnLabelSize = readableSize(columnLabels, size(9), cellWidth - 4);
          const isWritten = everyNth(widestText(columnLabels, columnLabelSize) / cellWidth, Number.POSITIVE_INFINITY);
          return (
            <>
              {rows.map((row) => (
                <g key={row.key}>
                  <text x={74} y={row.y + cellHeight / 2 + 3} textAnchor="end" fontSize={rowLabelSize} fill="var(--chart-label)">
                    {rowLabels[row.key]}
                  </text>
                  {row.cells.map(({ x, value }) => (
                    <g key={x}>
                      <rect
                        x={x}
                        y={row.y}
                        width={cellWidth - 1}
                        height={cellHeight - 1}
                        rx={2}
                        opacity={0.85}
                        fill={heatmapColor((value - lowest) / range, inverted)}
                      />
                      {cellWidth > 35 && cellHeight > 18 && (
                        <text
                          x={x + cellWidth / 2 - 0.5}
                          y={row.y + cellHeight / 2 + 3}
                          textAnchor="middle"
                          fontSize={fittingSize(['00.0'], size(9), cellWidth - 6)}
                          className="chart-value"
                        >
                          {formatNumber(value, value >= 100 ? 0 : 1)}
                        </text>
                      )}
                    </g>
                  ))}
                </g>
              ))}
              {columnLabels.map((label, column) => {
                if (!isWritten(column)) return null;
                const x = left + (column + 0.5) * cellWidth;
                return (
                  <text
                    key={x}
                    x={x}
                    y={top + gridHeight + 14}
                    textAnchor="middle"
                    fontSize={columnLabelSize}
                    fill="var(--chart-label)"
                  >
                    {label}
                  </text>
                );
              })}
              {LEGEND_STEPS.map((t) => (
                <rect
                  key={t}
                  x={legendX}
                  y={top + (1 - t) * gridHeight}
                  width={12}
                  height={gridHeight / 20 + 1}
                  fill={heatmapColor(t, inverted)}
                />
              ))}
              <g fontSize={fittingSize(ends, size(8), right + LEGEND_WIDTH - 30)} fill="var(--chart-label)">
                <text x={legendX + 16} y={18}>
                  {ends[0]}
                </text>
                <text x={legendX + 16} y={top + gridHeight}>
                  {ends[1]}
                </text>
              </g>
            </>
          );
        }}
      </Drawing>
    </SidewaysScroll>
  );
}
