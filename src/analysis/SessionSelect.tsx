import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import type { Session } from '../db/types';
import { formatDate } from '../i18n/format';
import { usePrinting } from '../ui/usePrinting';

export function SessionSelect({
  sessions,
  chosenId,
  onChoose,
}: {
  sessions: Session[];
  chosenId?: number;
  onChoose: (id: number) => void;
}) {
  const { t } = useTranslation('session');
  const id = useId();
  // The session may have been deleted since it was picked: then the field stands blank, and any choice is a change.
  const chosen = sessions.find((session) => session.id === chosenId);
  const nameOf = ({ prozess, mitarbeiter, createdAt }: Session) =>
    `${prozess || t('card.noName')} — ${mitarbeiter || '?'} (${formatDate(createdAt)})`;
  if (usePrinting()) return chosen && <p className="font-semibold break-words">{nameOf(chosen)}</p>;
  return (
    <div>
      <label htmlFor={id} className="label">
        {t('analysis.session')}
      </label>
      <select id={id} className="field" value={chosen ? chosenId : ''} onChange={(event) => onChoose(Number(event.target.value))}>
        {!chosen && <option value="" disabled hidden />}
        {sessions.map((session) => (
          <option key={session.id} value={session.id}>
            {nameOf(session)}
          </option>
        ))}
      </select>
    </div>
  );
}
