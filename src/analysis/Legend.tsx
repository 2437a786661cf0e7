/** What the colours of a drawing mean. */
export function Legend({ entries }: { entries: readonly { color: string; label: string; line?: boolean }[] }) {
  return (
    <ul className="mt-4 flex flex-wrap gap-x-4 gap-y-1 border-t border-line pt-3 text-xs text-soft">
      {entries.map(({ color, label, line }, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: names of recordings repeat, and entries have no state
        <li key={i} className="flex items-center gap-1.5">
          <span aria-hidden="true" className={line ? 'h-3 w-0.5' : 'size-3 rounded-sm'} style={{ background: color }} />
          {label}
        </li>
      ))}
    </ul>
  );
}
