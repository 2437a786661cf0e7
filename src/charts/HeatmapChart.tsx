import { formatNumber } from '../i18n/format';
import { clampNumber } from '../lib/text';
import { AxisLabels } from './AxisLabels';
import { Drawing } from './Drawing';
import { describeSeries } from './describe';
import { heatmapColor } from './geometry';
import { arrangeLabels, fittingSize, LINE_HEIGHT, labelLines, labelReach, widestText } from './labelLayout';
import type { RoundChartProps } from './RadarChart';
import { SidewaysScroll } from './SidewaysScroll';
import { withKeys } from './series';
import { TextLines } from './TextLines';

export const heatmapMargins = { top: 10, right: 20, bottom: 40, left: 80 };
const ROW_LABEL_X = 74;
/** From the grid to the first line of the labels below it. */
const LABEL_DISTANCE = 14;
const LEGEND_WIDTH = 40;
/** With less room than for this scale it scrolls. */
const LEAST_SCALE = 0.65;
const LEGEND_STEPS = Array.from({ length: 20 }, (_, k) => k / 19);

const valueText = (value: number) => formatNumber(value, value >= 100 ? 0 : 1);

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
  const rowLabels = (textSize: number) =>
    labelLines(
      series.map(({ label }) => label),
      textSize,
      () => left,
      Math.max(1, Math.floor(cellHeight / (textSize * LINE_HEIGHT))),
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
  const columnX = (column: number) => left + (column + 0.5) * cellWidth;
  const columnLabels = (textSize: number) => arrangeLabels(xLabels, cellWidth, textSize, Number.POSITIVE_INFINITY);
  const ends = [valueText(highest), valueText(lowest)];
  return (
    <SidewaysScroll>
      <Drawing
        label={describeSeries(series)}
        box={[0, 0, width, top + gridHeight + bottom]}
        maxWidth={width}
        minWidth={width * LEAST_SCALE}
        overhang={(size) => {
          const reach = labelReach(columnX, size(9), columnLabels(size(9)));
          const before = Math.max(0, -reach.left, widestText(rowLabels(size(9)).flat(), size(9)) - ROW_LABEL_X);
          return { before, below: Math.max(0, reach.down + LABEL_DISTANCE + 4 - bottom) };
        }}
      >
        {(size) => {
          const textSize = size(9);
          const rowLines = rowLabels(textSize);
          return (
            <>
              {rows.map((row) => (
                <g key={row.key}>
                  <TextLines
                    lines={rowLines[row.key] ?? []}
                    x={ROW_LABEL_X}
                    y={row.y + cellHeight / 2 + 3 - (((rowLines[row.key]?.length ?? 1) - 1) * textSize * LINE_HEIGHT) / 2}
                    textAnchor="end"
                    fontSize={textSize}
                    fill="var(--chart-label)"
                  />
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
                          {valueText(value)}
                        </text>
                      )}
                    </g>
                  ))}
                </g>
              ))}
              <AxisLabels layout={columnLabels(textSize)} x={columnX} y={top + gridHeight + LABEL_DISTANCE} size={textSize} />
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
