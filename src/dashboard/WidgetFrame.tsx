import { IconSettings } from '@tabler/icons-react';
import { type ReactNode, useState } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { labelled } from '../i18n/format';
import { IconButton } from '../ui/IconButton';

/** Opaque, for what stays in place while the rest scrolls under it. */
export const FRAME_GROUND = 'bg-[color-mix(in_srgb,var(--ground)_40%,var(--card))]';

interface WidgetFrameProps<K extends string> {
  title: string;
  /** Stands at the right of the title. */
  aside?: ReactNode;
  /** Stands above the title. */
  lead?: ReactNode;
  /** What may be shown or left out; a button at the right of the title opens it. */
  choice?: ChipChoice<K>;
  children: ReactNode;
}

/** The inner box of a widget. */
export function WidgetFrame<K extends string>({ title, aside, lead, choice, children }: WidgetFrameProps<K>) {
  const { t } = useDomainTranslation('session');
  const [choosing, setChoosing] = useState(false);
  return (
    <section className={`h-full rounded-card border border-line p-3 sm:p-4 ${FRAME_GROUND}`}>
      {lead}
      <header className="mb-2 flex min-h-6 items-center justify-between gap-2">
        <h3 className="text-xs font-semibold tracking-wide text-soft uppercase">{title}</h3>
        {aside}
        {choice && (
          <IconButton
            icon={IconSettings}
            label={labelled(t('dashboard.configureColumns'), title)}
            aria-expanded={choosing}
            onClick={() => setChoosing(!choosing)}
            className="btn-plain -my-2 -mr-3"
            size={18}
          />
        )}
      </header>
      {choice && choosing && <ChipRow {...choice} />}
      {children}
    </section>
  );
}

interface ChipChoice<K extends string> {
  chips: readonly { key: K; label: string }[];
  isOn: (key: K) => boolean;
  onToggle: (key: K) => void;
}

function ChipRow<K extends string>({ chips, isOn, onToggle }: ChipChoice<K>) {
  return (
    <div className="mb-3 flex flex-wrap gap-2">
      {chips.map(({ key, label }) => (
        <button key={key} type="button" aria-pressed={isOn(key)} onClick={() => onToggle(key)} className="btn btn-outline py-1">
          {label}
        </button>
      ))}
    </div>
  );
}
