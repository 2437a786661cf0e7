import { describeValues, formatPercent, labelled } from '../i18n/format';
import { formatWidgetDuration } from './durations';

export function KpiTile({ label, value }: { label: string; value: string }) {
  return (
    <div className="rounded-control bg-raised px-3 py-2">
      <p className="break-words text-xl font-bold tabular-nums md:text-2xl">{value}</p>
      <p className="text-xs tracking-wide text-soft uppercase hyphens-auto">{label}</p>
    </div>
  );
}

/** A bar for each step with its whole name, beside it where there is room and above it on a phone. */
export function StepBarList({ steps }: { steps: readonly { name: string; avgMs: number }[] }) {
  const longest = Math.max(1, ...steps.map(({ avgMs }) => avgMs));
  return (
    <ul className="grid max-w-2xl gap-x-2 gap-y-2 text-xs @md:grid-cols-[fit-content(50%)_1fr] @md:gap-y-1.5">
      {steps.map(({ name, avgMs }, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: names repeat, and bars have no state
        <li key={i} className="@md:col-span-2 @md:grid @md:grid-cols-subgrid @md:items-center">
          <span className="text-soft wrap-anywhere hyphens-auto @md:text-right">{name}</span>
          <span className="flex items-center gap-1.5 font-bold tabular-nums">
            <span
              className="h-3.5 flex-none rounded-full bg-linear-to-r from-[#2563eb] to-[#06b6d4]"
              style={{ width: `calc((100% - 4.5rem) * ${avgMs / longest})` }}
            />
            {avgMs > 0 ? formatWidgetDuration(avgMs) : '—'}
          </span>
        </li>
      ))}
    </ul>
  );
}

/** The points of a line through the values, longer times higher, in a drawing of 120 by 32. */
function sparklinePoints(values: readonly number[]): [number, number][] {
  const min = Math.min(...values);
  const range = Math.max(...values) - min || 1;
  return values.map((value, i) => [2 + (i / (values.length - 1)) * 116, 30 - ((value - min) / range) * 28]);
}

export function Sparkline({ values, color, label }: { values: readonly number[]; color: string; label: string }) {
  if (values.length < 2) return null;
  const points = sparklinePoints(values);
  const line = points.map((point) => point.join(',')).join(' ');
  const [x, y] = points.at(-1) ?? [0, 0];
  return (
    <svg
      viewBox="0 0 120 32"
      className="max-h-28 w-full overflow-visible"
      role="img"
      aria-label={describeValues(label, values, formatWidgetDuration)}
    >
      <polygon points={`${line} 118,32 2,32`} fill={color} opacity={0.12} />
      <polyline points={line} fill="none" stroke={color} strokeWidth={2} strokeLinecap="round" strokeLinejoin="round" />
      <circle cx={x} cy={y} r={5} fill={color} opacity={0.2} />
      <circle cx={x} cy={y} r={2.5} fill={color} />
    </svg>
  );
}

const CIRCUMFERENCE = 2 * Math.PI * 28;

function ringColor(pct: number): string {
  return pct > 80 ? '#22c55e' : pct > 60 ? '#f59e0b' : '#ef4444';
}

export function RingGauge({ pct, label }: { pct: number; label: string }) {
  const shown = formatPercent(pct);
  const length = (Math.min(pct, 100) / 100) * CIRCUMFERENCE;
  const arc = {
    cx: 33,
    cy: 33,
    r: 28,
    fill: 'none',
    stroke: ringColor(pct),
    strokeDasharray: `${length} ${CIRCUMFERENCE - length}`,
    strokeDashoffset: CIRCUMFERENCE / 4,
    strokeLinecap: 'round',
  } as const;
  return (
    <figure className="flex flex-col items-center gap-1">
      <svg viewBox="0 0 66 66" className="size-24" role="img" aria-label={labelled(label, shown)}>
        <circle cx={33} cy={33} r={28} fill="none" stroke="var(--line)" strokeWidth={5} />
        <circle {...arc} strokeWidth={9} opacity={0.15} />
        <circle {...arc} strokeWidth={5} />
        <text x={33} y={34} textAnchor="middle" dominantBaseline="central" fontSize={13} fontWeight={700} fill="var(--ink)">
          {shown}
        </text>
      </svg>
      <figcaption className="text-center text-xs tracking-wide text-soft uppercase" aria-hidden="true">
        {label}
      </figcaption>
    </figure>
  );
}
