import { withKeys } from './series';

interface ChartLegendProps {
  entries: readonly { label: string; color: string /** It marks a line, not a surface. */; line?: boolean }[];
  /** Set apart by a rule, at the left: for lists of bars. */
  ruled?: boolean;
}

/** What the colours of a drawing stand for. */
export function ChartLegend({ entries, ruled = false }: ChartLegendProps) {
  return (
    <ul
      className={`flex flex-wrap gap-x-4 gap-y-1 text-soft text-xs ${ruled ? 'mt-4 border-line border-t pt-3' : 'mt-3 justify-center'}`}
    >
      {withKeys(entries).map(({ key, label, color, line }) => (
        <li key={key} className="flex min-w-0 items-center gap-1.5">
          <span aria-hidden className={`flex-none ${line ? 'h-3 w-0.5' : 'size-3 rounded-xs'}`} style={{ background: color }} />
          <span className="min-w-0 break-words">{label}</span>
        </li>
      ))}
    </ul>
  );
}
