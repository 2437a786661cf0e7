/*
 * Lists earlier reflections as cards with their date and a few answers. A click on the card's main
 * part hands the whole reflection to the parent for editing, and a second button asks the parent
 * to delete it by id. On screen the answers are shortened; in print they appear in full.
 */
import { useTranslation } from 'react-i18next';
import type { Reflection } from '../db/types';
import { formatDay } from '../i18n/format';
import { Spinner } from '../ui/Spinner';
import { usePrinting } from '../ui/usePrinting';
import { previewLine } from './reflection';

/**
 * The first 30 in the order given are shown, so the order of the list passed in decides which ones
 * drop out.
 */
const HISTORY_LENGTH = 30;

/**
 * Shown in this order; a reflection without an answer to one of them skips that line and its
 * label.
 */
const PREVIEWS = [
  { key: 'targetState', label: 'page.targetStateLabel' },
  { key: 'nextExperiment', label: 'page.experimentLabel' },
  { key: 'obstacles', label: 'page.obstacleLabel' },
] as const;

interface HistoryProps {
  reflections: Reflection[];
  /** The day of the reflection being edited. */
  editedDate: string | undefined;
  onEdit: (reflection: Reflection) => void;
  onDelete: (id: number) => void;
  /**
   * While this is set, the delete buttons of all cards are disabled, and the spinner shows on the
   * matching card alone.
   */
  deletingId: number | undefined;
}

/**
 * The highlighted card is found by date rather than id. With no date being edited, no card
 * matches.
 */
export function History({ reflections, editedDate, onEdit, onDelete, deletingId }: HistoryProps) {
  const { t } = useTranslation('coaching');
  const printing = usePrinting();
  return (
    <section>
      <h2 className="mb-2 font-semibold">{t('page.historyTitle')}</h2>
      <ul className="grid gap-3 sm:grid-cols-2">
        {reflections.slice(0, HISTORY_LENGTH).map((reflection) => (
          <li
            key={reflection.id}
            className={`card flex min-w-0 flex-col p-1 ${reflection.date === editedDate ? 'border-primary' : ''}`}
          >
            <button
              type="button"
              onClick={() => onEdit(reflection)}
              className="flex min-h-11 flex-1 flex-col rounded-control px-3 py-2 text-left text-sm hover:bg-raised"
            >
              <span className="font-semibold tabular-nums">{formatDay(reflection.date)}</span>
              {PREVIEWS.filter(({ key }) => reflection[key]).map(({ key, label }) => (
                <span key={key} className="mt-1 w-full break-words print:whitespace-pre-line">
                  <span className="text-soft">{t(label)}</span>
                  {printing ? reflection[key] : previewLine(reflection[key], 70)}
                </span>
              ))}
            </button>
            <button
              type="button"
              disabled={deletingId !== undefined}
              onClick={() => onDelete(reflection.id)}
              className="btn btn-remove self-end font-medium"
            >
              {deletingId === reflection.id && <Spinner size="sm" />}
              {t('page.deleteEntry')}
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}
