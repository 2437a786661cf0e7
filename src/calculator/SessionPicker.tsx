import { IconLink } from '@tabler/icons-react';
import type { Session } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { formatDay } from '../i18n/format';

interface SessionPickerProps {
  sessions: readonly Session[];
  linkedId?: number;
  /** A recording that runs or is not saved yet keeps the steps that it began with. */
  disabled: boolean;
  onPick: (sessionId: number) => void;
}

export function SessionPicker({ sessions, linkedId, disabled, onPick }: SessionPickerProps) {
  const { t } = useDomainTranslation('calculator');
  return (
    <section className="card print:hidden flex flex-col gap-2 p-3">
      <h2 className="text-sm text-soft">{t('calc.sessionPickerHint')}</h2>
      {sessions.length === 0 && <p>{t('calc.noSessions')}</p>}
      <ul className="flex max-h-72 flex-col gap-1 overflow-y-auto">
        {sessions.map(({ id, prozess, aufnahmedatum, mitarbeiter }) => (
          <li key={id} className="[contain-intrinsic-size:auto_60px] [content-visibility:auto]">
            <button
              type="button"
              aria-current={id === linkedId || undefined}
              disabled={disabled}
              className={`btn w-full justify-start border px-3 text-left ${id === linkedId ? 'border-primary' : 'border-transparent hover:bg-raised'}`}
              onClick={() => onPick(id)}
            >
              {id === linkedId && <IconLink size={18} aria-hidden className="flex-none text-primary" />}
              <span className="min-w-0">
                <span className="block break-words">{prozess || t('session:card.noName')}</span>
                <span className="block font-normal text-soft">
                  {formatDay(aufnahmedatum)} · {mitarbeiter || t('calc.noEmployee')}
                </span>
              </span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}
