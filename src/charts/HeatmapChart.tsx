/*
 * Draws series as rows and x positions as columns of coloured cells, with a colour scale at the
 * right. The range of values, the cell height and the least cell width don't depend on the screen
 * and are settled first. Widths and labels are laid out once the drawing knows the width of its
 * place, because row labels, cells and colour scale compete for it. Cells shrink only to their
 * least width; beyond that the drawing grows wider than its place, and its frame takes care of the
 * rest. A position without a point leaves its cell empty.
 */
import { formatNumber } from '../i18n/format';
import { BOLD } from '../lib/fitText';
import { clampNumber } from '../lib/format';
import { AxisLabels } from './AxisLabels';
import { Drawing } from './Drawing';
import { describeSeries } from './describe';
import { heatmapColor } from './geometry';
import { arrangeLabels, labelDepth, labelLines, lineHeight, TEXT_SIZE, widestText, withRoomAtLeft } from './labelLayout';
import type { RoundChartProps } from './RadarChart';
import { withKeys } from './series';
import { TextLines } from './TextLines';

const TOP = 10;
/** From the grid to the first line of the labels below it. */
const LABEL_DISTANCE = 16;
/** Between texts and what stands beside them. */
const GAP = 6;
const LEGEND_WIDTH = 12;
/**
 * In pixels. The lower limit rises where the written values need more.
 */
const CELL_WIDTH = { least: 30, most: 60 };
/** With more columns no values are written in the cells. */
const MOST_WRITTEN_COLUMNS = 14;
/**
 * Twenty shares from 0 to 1 with both ends included, which is why the divisor is 19.
 */
const LEGEND_STEPS = Array.from({ length: 20 }, (_, k) => k / 19);

const valueText = (value: number) => formatNumber(value, value >= 100 ? 0 : 1);

/** A grid of series by x positions, coloured from the smallest value to the largest. */
export function HeatmapChart({ series, xLabels, inverted = false }: RoundChartProps) {
  const columns = xLabels.length;
  // Without rows or columns the divisions by their numbers below would have no finite result.
  if (series.length === 0 || columns === 0) return null;
  const values = series.flatMap((each) => each.points.map((point) => point.value));
  // Without any point the scale runs from 0 to 1, as reducing an empty list without a start value
  // would throw.
  const lowest = values.length > 0 ? values.reduce((a, b) => Math.min(a, b)) : 0;
  const highest = values.length > 0 ? values.reduce((a, b) => Math.max(a, b)) : 1;
  // When all values are equal the range would be 0 and the colour share 0 / 0. With 1 instead,
  // each cell gets the share 0.
  const range = highest - lowest || 1;
  const ends = [valueText(highest), valueText(lowest)];
  const hasValues = columns <= MOST_WRITTEN_COLUMNS;
  // Written values need their widest text plus a gap on both sides; a text 40 wide makes the cells
  // at least 52 wide.
  const leastWidth = hasValues ? Math.max(CELL_WIDTH.least, widestText(values.map(valueText), BOLD) + 2 * GAP) : CELL_WIDTH.least;

  // Three series would get 100 each and are held to 40, ten get 30, and twenty would get 15 and
  // are raised to 20, which makes the grid 400 high.
  const cellHeight = clampNumber(300 / series.length, 20, 40);
  const bottom = TOP + series.length * cellHeight;
  const layOut = (place: number) => {
    // The gap, the colour bar, another gap and the wider of the two end values. This width is set
    // aside before the cells are sized.
    const legend = GAP + LEGEND_WIDTH + GAP + widestText(ends);
    // What the cells don't need.
    const room = Math.max(place / 4, place - columns * leastWidth - legend);
    // The labels get what the cells leave over at their least width, but no less than a quarter of
    // the place. At 320 wide, twelve columns of 30 leave nothing, so the labels get 80. The number
    // of lines is what fits into the height of a row.
    const rowLabels = labelLines(
      series.map(({ label }) => label),
      () => room - GAP,
      Math.floor(cellHeight / lineHeight()),
    );
    // Everything in the callback follows from the left edge it is given, so it can be worked out
    // for any edge. The edge has to be known before the labels below can be arranged, since the
    // columns move with it.
    const grid = withRoomAtLeft(widestText(rowLabels.flat()) + GAP, room, (left) => {
      // The least width is applied last and so wins over the place. With 600 wide, 100 at the left
      // and 44 for the scale, five columns could have 91 and stop at 60, ten get 45.6, and twenty
      // would get 22.8 but keep 30.
      const cellWidth = Math.max(leastWidth, Math.min((place - left - legend) / columns, CELL_WIDTH.most));
      // The middle of a column, where its value and its label are centred.
      const x = (column: number) => left + (column + 0.5) * cellWidth;
      const right = left + columns * cellWidth;
      return { left, right, cellWidth, x, labels: arrangeLabels(xLabels, x, right + legend) };
    });
    // May exceed the place: twenty columns of 30 with the margins above come to 744. The drawing
    // then scrolls, or is split into parts on paper.
    return { ...grid, rowLabels, width: grid.right + legend };
  };
  return (
    <Drawing
      label={describeSeries(series)}
      draw={(place) => {
        const { left, right, width, cellWidth, x, labels, rowLabels } = layOut(place);
        const labelY = bottom + LABEL_DISTANCE;
        const content = (
          <>
            {withKeys(series).map(({ key, points }) => {
              // The key doubles as the row number, here and for the row labels, so it has to count
              // from 0 in the order of the series.
              const y = TOP + key * cellHeight;
              const lines = rowLabels[key] ?? [];
              return (
                <g key={key}>
                  <TextLines
                    lines={lines}
                    x={left - GAP}
                    y={y + cellHeight / 2 + 4 - ((lines.length - 1) * lineHeight()) / 2}
                    textAnchor="end"
                  />
                  {points
                    .filter(({ index }) => index < columns)
                    .map(({ index, value }) => (
                      <g key={index}>
                        <rect
                          x={x(index) - cellWidth / 2}
                          y={y}
                          width={cellWidth - 1}
                          height={cellHeight - 1}
                          rx={2}
                          opacity={0.85}
                          fill={heatmapColor((value - lowest) / range, inverted)}
                        />
                        {hasValues && (
                          <text
                            x={x(index) - 0.5}
                            y={y + cellHeight / 2 + 4}
                            textAnchor="middle"
                            fontSize={TEXT_SIZE}
                            className="chart-value"
                          >
                            {valueText(value)}
                          </text>
                        )}
                      </g>
                    ))}
                </g>
              );
            })}
            <AxisLabels layout={labels} x={x} y={labelY} />
            {LEGEND_STEPS.map((t) => (
              <rect
                key={t}
                x={right + GAP}
                y={TOP + (1 - t) * (bottom - TOP)}
                width={LEGEND_WIDTH}
                height={(bottom - TOP) / 20 + 1}
                fill={heatmapColor(t, inverted)}
              />
            ))}
            <g fontSize={TEXT_SIZE} fill="var(--chart-label)">
              <text x={right + 2 * GAP + LEGEND_WIDTH} y={TOP + TEXT_SIZE * 0.75}>
                {ends[0]}
              </text>
              <text x={right + 2 * GAP + LEGEND_WIDTH} y={bottom}>
                {ends[1]}
              </text>
            </g>
          </>
        );
        // Known only now, because the depth of the labels depends on how they were arranged for
        // this width.
        return { width, height: labelY + labelDepth(labels) + 4, content };
      }}
    />
  );
}
