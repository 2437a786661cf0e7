import { IconPencil, IconTrash } from '@tabler/icons-react';
import { memo, type RefObject, useEffect, useRef, useState } from 'react';
import { Link } from 'react-router';
import { updateSession } from '../db/sessions';
import type { Session } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { formatDay } from '../i18n/format';
import { IconButton } from '../ui/IconButton';
import { useCommitOnLeaving } from '../ui/useCommitOnLeaving';
import { useFailureToast } from '../ui/useFailureToast';

/** Tells the session's page that the list lies one step back. */
const FROM_LIST = { isFromList: true };

interface SessionCardProps {
  session: Session;
  onDelete: (id: number) => void;
}

export const SessionCard = memo(function SessionCard({ session, onDelete }: SessionCardProps) {
  const { t } = useDomainTranslation('session');
  const [editing, setEditing] = useState(false);
  const renameButton = useRef<HTMLButtonElement>(null);
  const { id, aufnahmedatum, mitarbeiter, coach } = session;
  const name = session.prozess || t('card.noName');
  const details = [formatDay(aufnahmedatum), mitarbeiter, coach && t('card.coachPrefix', { name: coach })]
    .filter(Boolean)
    .join(' · ');

  return (
    <div className="card flex min-h-18 items-center pr-1 hover:border-primary">
      {editing ? (
        <RenameField session={session} returnFocusTo={renameButton} onDone={() => setEditing(false)} />
      ) : (
        <Link
          to={`/session/${id}`}
          state={FROM_LIST}
          className="flex min-h-18 min-w-0 flex-1 flex-col justify-center rounded-card py-2 pr-1 pl-4"
        >
          <span className="line-clamp-3 wrap-anywhere font-semibold">{name}</span>
          <span className="line-clamp-2 break-keep wrap-anywhere text-sm text-soft">{details}</span>
        </Link>
      )}
      <IconButton
        ref={renameButton}
        icon={IconPencil}
        label={t('card.renameAriaLabel', { name })}
        onClick={() => setEditing(true)}
      />
      <IconButton
        icon={IconTrash}
        label={t('card.deleteAriaLabel', { name })}
        onClick={() => onDelete(id)}
        className="btn-remove"
      />
    </div>
  );
});

interface RenameFieldProps {
  session: Session;
  /** Where the focus goes when a key ends the renaming. */
  returnFocusTo: RefObject<HTMLElement | null>;
  onDone: () => void;
}

/**
 * Stores the name when it loses the focus, unless Escape took it away. It stays open until the name is stored. One that was
 * not changed here may have been in another window.
 */
function RenameField({ session, returnFocusTo, onDone }: RenameFieldProps) {
  const { t } = useDomainTranslation('session');
  const [opened] = useState(session.prozess.trim());
  const [name, setName] = useState(opened);
  const cancelled = useRef(false);
  const reportFailure = useFailureToast();

  const finish = async () => {
    const entry = name.trim();
    const changed = !cancelled.current && entry !== '' && entry !== opened;
    if (changed) await updateSession(session.id, { prozess: entry }).then(onDone, reportFailure);
    else onDone();
  };
  const input = useCommitOnLeaving(finish);
  useEffect(() => input.current?.select(), [input]);

  return (
    <input
      ref={input}
      aria-label={t('card.renameInputAriaLabel')}
      className="field mx-3 min-w-0 flex-1"
      maxLength={100}
      value={name}
      onChange={(event) => setName(event.target.value)}
      onBlur={finish}
      onKeyDown={(event) => {
        if (event.nativeEvent.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return;
        // Or Enter would also press the button that gets the focus, and open the field again.
        event.preventDefault();
        cancelled.current = event.key === 'Escape';
        returnFocusTo.current?.focus();
      }}
    />
  );
}
