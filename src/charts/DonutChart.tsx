/*
 * Turns series into donut slices and draws them as a ring with a legend below it. The amounts of a
 * series are summed without their signs, and the sums share out 360 degrees in the order of the
 * series. The component draws a lone slice as two plain circles, and several as paths with their
 * shares written in the ring. The slices also feed the legend, so a share too narrow for its text
 * can still be read there. The slice calculation is exported so that a caller can find out
 * beforehand whether there is anything to draw.
 */
import { sum } from '../figures/steps';
import { formatPercent } from '../i18n/format';
import { BOLD, textWidth } from '../lib/fitText';
import { ChartLegend } from './ChartLegend';
import { DIAL_TEXT_SIZE, Dial } from './Drawing';
import { describeSeries } from './describe';
import { donutSlicePath, onCircle } from './geometry';
import { apart } from './roundLabels';
import { type ChartSeries, withKeys } from './series';

/**
 * Half of the 300 units that a dial is wide, and of the height of 300 asked for below.
 */
const CENTER = { x: 150, y: 150 };
/**
 * In degrees: a slice below about 4.2 % of the whole gets no text in the ring.
 */
const LEAST_LABELLED_ANGLE = 15;

/**
 * The angles are in degrees and follow on from each other: the end of one slice is the start of
 * the next.
 */
interface Slice {
  key: number;
  label: string;
  color: string;
  start: number;
  end: number;
  percent: string;
}

/** One slice for each series with values, as large as the sum of their amounts. */
export function donutSlices(series: readonly ChartSeries[]): Slice[] {
  // Negative values count by their size, since a slice can't have a negative angle. Series that
  // sum to 0 drop out, so whatever is left has a whole above 0 to divide by.
  const totals = series
    .map(({ label, color, points }) => ({ label, color, total: sum(points.map((point) => Math.abs(point.value))) }))
    .filter(({ total }) => total > 0);
  const whole = sum(totals.map(({ total }) => total));
  // Carried from slice to slice, so the mapping must run in order. Totals of 30 and 10 give 0 to
  // 270 degrees with 75 %, then 270 to 360 degrees with 25 %.
  let end = 0;
  return withKeys(totals).map(({ total, ...slice }) => {
    const start = end;
    end += (total / whole) * 360;
    return { ...slice, start, end, percent: formatPercent((total / whole) * 100, 1) };
  });
}

/** The shares that are written in the ring, each in the middle of its slice. */
function percentages(slices: readonly Slice[]) {
  const written = slices.filter(({ start, end }) => end - start >= LEAST_LABELLED_ANGLE);
  return apart(
    written.map(({ key, percent, start, end }) => {
      // 87.5 lies midway between the inner radius of 65 and the outer one of 110.
      const { x, y } = onCircle(CENTER, 87.5, (start + end) / 2);
      // Measured in the size and weight handed over here, to give each text a box that can be held
      // against its neighbours.
      const half = { width: textWidth(percent, DIAL_TEXT_SIZE, BOLD) / 2, height: DIAL_TEXT_SIZE / 2 };
      return { key, percent, x, left: x - half.width, right: x + half.width, top: y - half.height, bottom: y + half.height };
    }),
  );
}

export function DonutChart({ series }: { series: readonly ChartSeries[] }) {
  const slices = donutSlices(series);
  const [first] = slices;
  // No series has an amount other than 0, so there is neither a ring nor a legend to show.
  if (!first) return null;
  // One slice would run from 0 to 360 degrees, and an SVG arc whose ends coincide draws nothing;
  // hence the circles. The legend then leaves out the share, which stands in the middle.
  const alone = slices.length === 1;
  return (
    <div className="flex flex-col items-center">
      <Dial label={describeSeries(series)} height={300}>
        {alone ? (
          <>
            <circle cx={CENTER.x} cy={CENTER.y} r={110} fill={first.color} opacity={0.85} />
            <circle cx={CENTER.x} cy={CENTER.y} r={65} fill="var(--donut-center)" />
            <text x={150} y={155} textAnchor="middle" fontSize={24} fontWeight="bold" fill="var(--donut-label)">
              {formatPercent(100)}
            </text>
          </>
        ) : (
          <>
            {slices.map(({ key, color, start, end }) => (
              <path
                key={key}
                d={donutSlicePath(CENTER.x, CENTER.y, 110, 65, start, end)}
                fill={color}
                opacity={0.85}
                stroke="var(--donut-center)"
                strokeWidth={1.5}
              />
            ))}
            <circle cx={CENTER.x} cy={CENTER.y} r={63} fill="var(--donut-center)" />
            {percentages(slices).map(({ key, percent, x, bottom }) => (
              <text key={key} x={x} y={bottom - 2} textAnchor="middle" fontSize={DIAL_TEXT_SIZE} className="chart-value">
                {percent}
              </text>
            ))}
          </>
        )}
      </Dial>
      <ChartLegend
        entries={slices.map(({ label, color, percent }) => ({ color, label: alone ? label : `${label} (${percent})` }))}
      />
    </div>
  );
}
