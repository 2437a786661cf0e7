import { useId } from 'react';
import { fixed, roundTo } from '../lib/format';
import { shortenApart } from '../lib/text';

export function KpiTile({ label, value }: { label: string; value: string }) {
  return (
    <div className="min-w-0 flex-1 rounded-control bg-raised px-3 py-2">
      <p className="break-words text-xl font-bold tabular-nums sm:text-2xl">{value}</p>
      <p className="text-xs tracking-wide text-soft uppercase [overflow-wrap:anywhere]">{label}</p>
    </div>
  );
}

const BAR = { height: 14, pitch: 20, labelWidth: 90, maxLength: 245, width: 390 };

export function StepBarList({ steps, label }: { steps: readonly { name: string; avgMs: number }[]; label: string }) {
  const gradient = useId();
  const shortNames = shortenApart(
    steps.map(({ name }) => name),
    13,
  );
  const longest = Math.max(1, ...steps.map(({ avgMs }) => avgMs));
  return (
    <svg
      viewBox={`0 0 ${BAR.width} ${steps.length * BAR.pitch - 2}`}
      role="img"
      aria-label={`${label}: ${steps.map(({ name, avgMs }) => `${name} ${fixed(avgMs / 1000, 1)}s`).join(', ')}`}
      className="w-full min-w-72 max-w-2xl"
    >
      <linearGradient id={gradient}>
        <stop offset="0" stopColor="#2563eb" />
        <stop offset="1" stopColor="#06b6d4" />
      </linearGradient>
      {steps.map(({ avgMs }, i) => {
        const length = (avgMs / longest) * BAR.maxLength;
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: names repeat, and bars have no state
          <g key={i} transform={`translate(0 ${i * BAR.pitch})`} fontSize={11} dominantBaseline="central">
            <text x={BAR.labelWidth - 6} y={BAR.height / 2} textAnchor="end" fontSize={9.5} fill="var(--soft)">
              {shortNames[i]}
            </text>
            <rect x={BAR.labelWidth} width={length} height={BAR.height} rx={7} fill={`url(#${gradient})`} />
            <text x={BAR.labelWidth + length + 6} y={BAR.height / 2} fontWeight={700} fill="var(--ink)">
              {fixed(avgMs / 1000, 1)}s
            </text>
          </g>
        );
      })}
    </svg>
  );
}

/** The points of a line through the values, longer times higher, in a drawing of 120 by 32. */
export function sparklinePoints(values: readonly number[]): [number, number][] {
  const min = Math.min(...values);
  const range = Math.max(...values) - min || 1;
  return values.map((value, i) => [2 + (i / (values.length - 1)) * 116, 30 - ((value - min) / range) * 28]);
}

export function Sparkline({ values, color }: { values: readonly number[]; color: string }) {
  if (values.length < 2) return null;
  const points = sparklinePoints(values);
  const line = points.map((point) => point.join(',')).join(' ');
  const [x, y] = points.at(-1) ?? [0, 0];
  return (
    <svg viewBox="0 0 120 32" className="max-h-28 w-full overflow-visible" aria-hidden="true">
      <polygon points={`${line} 118,32 2,32`} fill={color} opacity={0.12} />
      <polyline points={line} fill="none" stroke={color} strokeWidth={2} strokeLinecap="round" strokeLinejoin="round" />
      <circle cx={x} cy={y} r={5} fill={color} opacity={0.2} />
      <circle cx={x} cy={y} r={2.5} fill={color} />
    </svg>
  );
}

const CIRCUMFERENCE = 2 * Math.PI * 28;

export function ringColor(pct: number): string {
  return pct > 80 ? '#22c55e' : pct > 60 ? '#f59e0b' : '#ef4444';
}

export function RingGauge({ pct, label }: { pct: number; label: string }) {
  const shown = `${roundTo(pct, 0)}%`;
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
      <svg viewBox="0 0 66 66" className="size-24" role="img" aria-label={`${label}: ${shown}`}>
        <circle cx={33} cy={33} r={28} fill="none" stroke="var(--line)" strokeWidth={5} />
        <circle {...arc} strokeWidth={9} opacity={0.15} />
        <circle {...arc} strokeWidth={5} />
        <text x={33} y={34} textAnchor="middle" dominantBaseline="central" fontSize={14} fontWeight={700} fill="var(--ink)">
          {shown}
        </text>
      </svg>
      <figcaption className="text-xs tracking-wide text-soft uppercase" aria-hidden="true">
        {label}
      </figcaption>
    </figure>
  );
}
