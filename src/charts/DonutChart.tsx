import { sum } from '../figures/steps';
import { formatPercent } from '../i18n/format';
import { ChartLegend } from './ChartLegend';
import { Drawing } from './Drawing';
import { describeSeries } from './describe';
import { donutSlicePath, onCircle } from './geometry';
import { type ChartSeries, withKeys } from './series';

const CENTER = { x: 150, y: 150 };
const LEAST_LABELLED_ANGLE = 15;

export interface Slice {
  key: number;
  label: string;
  color: string;
  start: number;
  end: number;
  percent: string;
}

/** One slice for each series with values, as large as the sum of their amounts. */
export function donutSlices(series: readonly ChartSeries[]): Slice[] {
  const totals = series
    .map(({ label, color, points }) => ({ label, color, total: sum(points.map((point) => Math.abs(point.value))) }))
    .filter(({ total }) => total > 0);
  const whole = sum(totals.map(({ total }) => total));
  let end = 0;
  return withKeys(totals).map(({ total, ...slice }) => {
    const start = end;
    end += (total / whole) * 360;
    return { ...slice, start, end, percent: formatPercent((total / whole) * 100, 1) };
  });
}

export function DonutChart({ series }: { series: readonly ChartSeries[] }) {
  const slices = donutSlices(series);
  const [first] = slices;
  if (!first) return null;
  const alone = slices.length === 1;
  return (
    <div className="flex flex-col items-center">
      <Drawing label={describeSeries(series)} box={[0, 0, 300, 300]} maxWidth={250}>
        {(size) =>
          alone ? (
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
              {slices
                .filter(({ start, end }) => end - start >= LEAST_LABELLED_ANGLE)
                .map(({ key, start, end, percent }) => {
                  const at = onCircle(CENTER, 87.5, (start + end) / 2);
                  return (
                    <text key={key} x={at.x} y={at.y + 4} textAnchor="middle" fontSize={size(11)} className="chart-value">
                      {percent}
                    </text>
                  );
                })}
            </>
          )
        }
      </Drawing>
      <ChartLegend
        entries={slices.map(({ label, color, percent }) => ({ color, label: alone ? label : `${label} (${percent})` }))}
      />
    </div>
  );
}
