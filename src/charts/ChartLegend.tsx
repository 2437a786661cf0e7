import { withKeys } from './series';

/** What the colours of a drawing stand for. */
export function ChartLegend({ entries }: { entries: readonly { label: string; color: string }[] }) {
  return (
    <ul className="mt-3 flex flex-wrap justify-center gap-x-4 gap-y-1 text-soft text-xs">
      {withKeys(entries).map(({ key, label, color }) => (
        <li key={key} className="flex min-w-0 items-center gap-1.5">
          <span aria-hidden className="size-3 flex-none rounded-xs" style={{ background: color }} />
          <span className="min-w-0 break-words">{label}</span>
        </li>
      ))}
    </ul>
  );
}
