import { IconSettings } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { IconButton } from '../ui/IconButton';

/** Opaque, for what stays in place while the rest scrolls under it. */
export const FRAME_GROUND = 'bg-[color-mix(in_srgb,var(--ground)_40%,var(--card))]';

interface WidgetFrameProps {
  title: ReactNode;
  /** Stands at the right of the title. */
  aside?: ReactNode;
  /** Stands above the title. */
  lead?: ReactNode;
  children: ReactNode;
}

/** The inner box of a widget. */
export function WidgetFrame({ title, aside, lead, children }: WidgetFrameProps) {
  return (
    <section className={`h-full rounded-card border border-line p-3 sm:p-4 ${FRAME_GROUND}`}>
      {lead}
      <header className="mb-2 flex min-h-6 items-center justify-between gap-2">
        <h3 className="text-xs font-semibold tracking-wide text-soft uppercase">{title}</h3>
        {aside}
      </header>
      {children}
    </section>
  );
}

/** The button that opens a row of chips. */
export function ChipsToggle({ open, onToggle, label }: { open: boolean; onToggle: () => void; label: string }) {
  return (
    <IconButton
      icon={IconSettings}
      label={label}
      aria-expanded={open}
      onClick={onToggle}
      className="btn-plain -my-2 -mr-3"
      size={18}
    />
  );
}

interface ChipRowProps<K extends string> {
  chips: readonly { key: K; label: string }[];
  isOn: (key: K) => boolean;
  onToggle: (key: K) => void;
}

export function ChipRow<K extends string>({ chips, isOn, onToggle }: ChipRowProps<K>) {
  return (
    <div className="mb-3 flex flex-wrap gap-2">
      {chips.map(({ key, label }) => (
        <button
          key={key}
          type="button"
          aria-pressed={isOn(key)}
          onClick={() => onToggle(key)}
          className={`btn py-1 ${isOn(key) ? 'btn-primary' : 'btn-outline'}`}
        >
          {label}
        </button>
      ))}
    </div>
  );
}
