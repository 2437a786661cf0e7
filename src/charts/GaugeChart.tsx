/*
 * Draws a row of half-round gauges, one for each series that has a point. The first point supplies
 * the number, the needle and the coloured arc, while its label becomes a second caption where it
 * differs from that of the series. All gauges share one full scale, either given by the caller or
 * taken from the largest value, so their needles can be compared. Angles run from 180 degrees at
 * the left end over 270 at the top to 360 at the right.
 */
import { formatNumber } from '../i18n/format';
import { DIAL_TEXT_SIZE, Dial, UNITS } from './Drawing';
import { describeSeries } from './describe';
import { gaugeArcPath, gaugePoint } from './geometry';
import { labelLines, lineHeight } from './labelLayout';
import { type ChartSeries, withKeys } from './series';

const CX = 150;
/**
 * The flat side of the half circle; the captions follow below it.
 */
const CY = 155;
const RADIUS = 120;
const LEFT_END = 180;
const CAPTION_Y = 176;
/** Between the numbers at the ends of the dial, and below them, in pixels. */
const captionRoom = () => 155;
const metricRoom = () => 250;
/**
 * Shares of the half circle. There is one more end than there are colours, because each band lies
 * between two neighbouring ends.
 */
const BAND_ENDS = [0, 0.33, 0.66, 1];
const BAND_COLORS = ['#f43f5e', '#f59e0b', '#10b981'];

/** The thirds of the dial from its left end to its right one. */
function gaugeBands(inverted = false): { color: string; start: number; end: number }[] {
  // Reversing works in place, so it is done on a copy; otherwise the shared colours would change
  // with each drawing.
  const colors = inverted ? [...BAND_COLORS].reverse() : BAND_COLORS;
  // Takes a position in the list of ends, not a share: 0 gives 180 degrees, 1 gives 239.4, 2 gives
  // 298.8 and 3 gives 360.
  const angle = (end: number) => LEFT_END + (BAND_ENDS[end] ?? 1) * 180;
  return colors.map((color, i) => ({ color, start: angle(i), end: angle(i + 1) }));
}

interface GaugeChartProps {
  series: readonly ChartSeries[];
  inverted?: boolean;
  /** The value of full deflection; without it the largest value of all gauges. */
  fullScale?: number;
}

/** One dial for the first point of each series. */
export function GaugeChart({ series, inverted = false, fullScale }: GaugeChartProps) {
  // Series without points drop out here, so the captions below are made from these items and not
  // from the series, to keep both lists in step. The metric stays empty where the point is called
  // the same as its series, which would put one text on the dial twice. The description covers the
  // one point that is shown.
  const items = withKeys(series).flatMap(({ points: [first], ...each }) => {
    if (!first) return [];
    const { label, value } = first;
    return [{ ...each, metric: label === each.label ? '' : label, value, text: describeSeries([{ ...each, points: [first] }]) }];
  });
  if (items.length === 0) return null;
  const captions = labelLines(
    items.map(({ label }) => label),
    captionRoom,
    1,
  );
  // The line height is in pixels, the dial in its own units, hence the conversion. The height of
  // the dial follows from this line as well.
  const metricY = CAPTION_Y + lineHeight() * UNITS;
  // Starting at 1 keeps the divisor above 0 when all values are 0. It also means that a largest
  // value of 0.4 deflects by 40 % and not fully.
  const full = fullScale ?? items.reduce((most, { value }) => Math.max(most, Math.abs(value)), 1);
  return (
    <div className="flex flex-wrap justify-center gap-4">
      {items.map(({ key, color, metric, value, text }, i) => {
        // A value beyond the full scale stops at the end of the dial, though its number is written
        // unclipped. Negative values deflect by their size and keep their sign in the text.
        const fraction = Math.min(Math.abs(value) / full, 1);
        // With a full scale of 60, a value of 15 is a quarter: 180 + 0.25 × 180 = 225 degrees, or
        // 315 when inverted.
        const needle = LEFT_END + (inverted ? 1 - fraction : fraction) * 180;
        // The bands are 14 wide around the radius of 120 and so begin at 113; the needle ends at
        // 112, just inside them.
        const tip = gaugePoint(CX, CY, RADIUS - 8, needle);
        return (
          <Dial key={key} label={text} height={metricY + 4}>
            <g fill="none" strokeWidth={14} strokeLinecap="round">
              {gaugeBands(inverted).map((band) => (
                <path key={band.color} d={gaugeArcPath(CX, CY, RADIUS, band.start, band.end)} stroke={band.color} opacity={0.3} />
              ))}
              <path d={gaugeArcPath(CX, CY, RADIUS, LEFT_END, needle)} stroke={color} opacity={0.85} />
            </g>
            <line x1={CX} y1={CY} x2={tip.x} y2={tip.y} stroke="var(--donut-label)" strokeWidth={2} strokeLinecap="round" />
            <circle cx={CX} cy={CY} r={5} fill="var(--donut-label)" />
            <g textAnchor="middle" fill="var(--chart-label)" fontSize={DIAL_TEXT_SIZE}>
              <text x={150} y={135} fontSize={22} fontWeight="bold" className="chart-figure">
                {formatNumber(value, 1)}
              </text>
              <text x={150} y={CAPTION_Y}>
                {captions[i]}
              </text>
              <text x={150} y={metricY}>
                {labelLines([metric], metricRoom, 1)}
              </text>
              <text x={30} y={CAPTION_Y}>
                0
              </text>
              <text x={270} y={CAPTION_Y}>
                {formatNumber(full, 0)}
              </text>
            </g>
          </Dial>
        );
      })}
    </div>
  );
}
