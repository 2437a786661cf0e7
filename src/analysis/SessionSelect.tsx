import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import type { Session } from '../db/types';
import { formatDate } from '../i18n/format';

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
  const isKnown = sessions.some((session) => session.id === chosenId);
  return (
    <div>
      <label htmlFor={id} className="label">
        {t('analysis.session')}
      </label>
      <select
        id={id}
        className="field"
        value={isKnown ? chosenId : ''}
        onChange={(event) => onChoose(Number(event.target.value))}
      >
        {!isKnown && <option value="" disabled hidden />}
        {sessions.map((session) => (
          <option key={session.id} value={session.id}>
            {session.prozess || t('card.noName')} — {session.mitarbeiter || '?'} ({formatDate(session.createdAt)})
          </option>
        ))}
      </select>
    </div>
  );
}
