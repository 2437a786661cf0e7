/*
 * Checks the geometry and label layout of the charts as plain numbers and path strings, without
 * rendering a component. The first tests feed small series and angles to the path, bar, slice and
 * scale functions and compare the results with values that can be worked out by hand. The later
 * ones lay out long labels at several widths and check conditions instead of exact positions:
 * labels stay inside the drawing and, around a circle, apart from each other.
 */
import { expect, test } from 'vitest';
import { groupedBars, leastGroupSlot, stackedBars, waterfallEnds } from './bars';
import { donutSlices } from './DonutChart';
import {
  donutSlicePath,
  gaugePoint,
  heatmapColor,
  istZielScale,
  linePathSegments,
  polarSectorPath,
  radarPoint,
} from './geometry';
import { arrangeLabels, TEXT_SIZE, widestText } from './labelLayout';
import { layOutPlot } from './plot';
import { layOutAround } from './roundLabels';
import type { ChartSeries } from './series';

/**
 * A null leaves its index unused instead of closing the gap: 5, 6, null, 7 gives points at 0, 1
 * and 3.
 */
const series = (...values: (number | null)[]): ChartSeries => ({
  label: 'S',
  color: '#000',
  points: values.flatMap((value, index) => (value === null ? [] : [{ index, label: '', value }])),
});
/**
 * As a scale it leaves indexes and values readable in the path.
 */
const same = (value: number) => value;

test('a line breaks where a position is missing, unless its points follow each other', () => {
  const gap = series(5, 6, null, 7);
  expect(linePathSegments(gap, same, same)).toEqual(['M 0 5 L 1 6', 'M 3 7']);
  expect(linePathSegments({ ...gap, joined: true }, same, same)).toEqual(['M 0 5 L 1 6 L 3 7']);
});

test('angles start at the top and grow clockwise', () => {
  // The full radius of 140 straight up from the centre at 200 ends at y 60.
  const top = radarPoint(0, 4, 100);
  expect([Math.round(top.x), Math.round(top.y)]).toEqual([200, 60]);
  // Spoke 1 of 4 points right, and half the radius is 70.
  const right = radarPoint(1, 4, 50);
  expect([Math.round(right.x), Math.round(right.y)]).toEqual([270, 200]);
  const dialTop = gaugePoint(150, 155, 120, 270);
  expect([Math.round(dialTop.x), Math.round(dialTop.y)]).toEqual([150, 35]);
});

test('large slices take the long way round, a whole one closes', () => {
  // A span of 200 degrees sets the large-arc flag on both arcs; the inner one runs back, hence its
  // sweep of 0.
  expect(donutSlicePath(0, 0, 10, 5, 0, 200)).toMatch(/A 10 10 0 1 1 .* A 5 5 0 1 0 .* Z$/);
  expect(polarSectorPath(0, 0, 10, 0, 90)).toMatch(/^M 0 0 L .* A 10 10 0 0 1 .* Z$/);
  // A full turn is drawn as two half circles.
  expect(polarSectorPath(0, 0, 10, 0, 360).match(/A/g)).toHaveLength(2);
});

test('bars have one width and stand centred over their label', () => {
  // One bar has a gap of 2 on either side: 103 - 4 = 99.
  expect(groupedBars([series(1)], 103)[0]).toMatchObject({ x: 2, width: 99 });
  const bars = groupedBars([series(1, 1), series(1, null)], 250);
  expect(new Set(bars.map(({ width }) => width)).size).toBe(1);
  // One series for each cycle: the third bar belongs over the third label.
  const third = groupedBars([series(1), series(null, 1), series(null, null, 1)], 170)[2];
  expect((third?.x ?? 0) + (third?.width ?? 0) / 2).toBeCloseTo(2.5 * 170);
  // The least slot for 30 bars is 30 * 6 + 2 = 182; without its 31 gaps of 2, each bar gets 120 /
  // 30 = 4.
  const crowded = Array<ChartSeries>(30).fill(series(1));
  expect(groupedBars(crowded, leastGroupSlot(crowded))[0]?.width).toBe(4);
});

test('only values above 0 are stacked', () => {
  // -3 and 0 are dropped before summing, so the 2 starts where the 5 ends.
  const bars = stackedBars([series(5), series(-3), series(0), series(2)], 100);
  expect(bars.map(({ from, to }) => [from, to])).toEqual([
    [0, 5],
    [5, 7],
  ]);
});

test('a waterfall ends in its total', () => {
  expect(waterfallEnds([5, -3, 4]).map(({ from, to }) => [from, to])).toEqual([
    [0, 5],
    [5, 2],
    [2, 6],
    [0, 6],
  ]);
});

test('donut slices follow the amounts and leave out series without any', () => {
  // Negative values count by their size: 1 and -2 make 3 of 4 in all, which is 270 degrees.
  expect(donutSlices([series(1, -2), series(0), series(1)]).map(({ start, end, percent }) => [start, end, percent])).toEqual([
    [0, 270, '75.0%'],
    [270, 360, '25.0%'],
  ]);
});

test('the heatmap ramp has no colours beyond its ends', () => {
  // Positions outside 0 to 1 take the colour of the nearer end, and NaN that of the start.
  expect([0, 0.5, 1, -4, 9, Number.NaN].map((t) => heatmapColor(t))).toEqual([
    'rgb(59,130,246)',
    'rgb(245,158,11)',
    'rgb(244,63,94)',
    'rgb(59,130,246)',
    'rgb(244,63,94)',
    'rgb(59,130,246)',
  ]);
  expect(heatmapColor(0, true)).toBe('rgb(244,63,94)');
});

test('the larger of two sides stands at five sixths of its spoke', () => {
  // The spoke is 1.2 times the larger side: 100 / 120 is 83.3 per cent, inverted 16.7.
  expect(istZielScale(100, 100, 40)).toBeCloseTo(83.3, 1);
  expect(istZielScale(100, 100, 40, true)).toBeCloseTo(16.7, 1);
  // The least side of 0.001 avoids 0 / 0.
  expect(istZielScale(0, 0, 0)).toBe(0);
});

const numbers = (count: number) => Array.from({ length: count }, (_, i) => String(i + 1));
const arrange = (labels: string[], spacing: number) => arrangeLabels(labels, (i) => 100 + i * spacing, 2000, 10);

test('labels stand on a few lines, or turned when there are many or words collide; they are thinned out when that is not enough', () => {
  expect(arrange(numbers(10), 55)).toMatchObject({ turned: false, every: 1 });
  expect(arrange(numbers(11), 55)).toMatchObject({ turned: true, every: 1 });
  // Two words can share the narrow slot on two lines, whereas the single long words below have no
  // place to break and are turned.
  expect(arrange(['Weld left', 'Pack'], 55)).toEqual({ turned: false, every: 1, lines: [['Weld', 'left'], ['Pack']] });
  expect(arrange(['Hauptmontage', 'Verpackung'], 55)).toMatchObject({
    turned: true,
    lines: [['Hauptmontage'], ['Verpackung']],
  });
  // Every fifth label at a spacing of 3.8 leaves 19 between those written.
  expect(arrange(numbers(150), 3.8).every).toBe(5);
});

const long = (count: number) => numbers(count).map((nr) => `Gehäuse einlegen und ausrichten ${nr}`);

test.each([
  ['lines', 254, 9, undefined],
  ['lines', 958, 3, undefined],
  ['bars', 324, 30, 8],
  ['bars', 958, 9, 8],
])('no label under %s leaves a drawing of %d px with %d positions', (_, place, count, leastSlot) => {
  const scale = { ticks: [0, 10], bottom: 0, range: 10 };
  const wishes = { scale, tickTexts: ['0.00s', '10.00s'], xLabels: long(count), leastSlot, mostLevelLabels: 10 };
  const { plot, labels, width } = layOutPlot(place, wishes);
  expect(width).toBeGreaterThanOrEqual(place - 0.1);
  for (const [i, lines] of labels.lines.entries()) {
    // A turned label stands on its corner: its height reaches to the left, too.
    const reach = labels.turned ? (widestText(lines) + lines.length * TEXT_SIZE) * Math.SQRT1_2 : widestText(lines) / 2;
    expect(plot.x(i) - reach).toBeGreaterThan(-1);
    // Turned labels end at their position, so they need this check on the left side alone.
    if (!labels.turned) expect(plot.x(i) + reach).toBeLessThan(width + 1);
  }
});

test.each([
  [254, 9, 0, 9],
  [324, 30, 0.5, 15],
  [958, 30, 0.5, 30],
])('labels around a circle in %d px, %d of them, lie apart and inside', (width, count, start, shown) => {
  const values = long(count).map(() => '109.0 → 45.0 s');
  const labels = layOutAround({ texts: long(count), values, start }, width * 0.26 + 12, width);
  expect(labels).toHaveLength(shown);
  for (const [i, { left, right, top, bottom }] of labels.entries()) {
    expect(Math.min(left + width / 2, width / 2 - right)).toBeGreaterThan(-1);
    // Comparing with later labels covers each pair once. Two boxes overlap when they do so in both
    // directions; touching edges are allowed.
    const over = labels
      .slice(i + 1)
      .filter((other) => left < other.right && other.left < right && top < other.bottom && other.top < bottom);
    expect(over).toEqual([]);
  }
});
