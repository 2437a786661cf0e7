/*
 * Renders a card that leads to the coaching page of a draft's session, with the session's process
 * and the progress made so far. The address carries only the session id; the page reads the draft
 * itself.
 */
import { IconChevronRight } from '@tabler/icons-react';
import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { useSession } from '../db/live';
import type { Draft } from './drafts';
import { progressText } from './questions';

/** The way back to what is half-written for a session. */
export function DraftLink({ draft: { sessionId, entry } }: { draft: Draft }) {
  const { t } = useTranslation('coaching');
  const session = useSession(sessionId);
  // Without a session there is nothing to name or to lead to, so the draft gets no link.
  if (!session) return null;
  return (
    <Link
      to={`/coaching?sessionId=${sessionId}`}
      className="card flex items-center justify-between gap-2 py-2 pr-3 pl-4 hover:border-primary"
    >
      <span className="flex min-w-0 flex-col">
        <span className="text-xs text-soft">{t('page.coachingForSession')}</span>
        <span className="font-semibold break-words">{session.prozess}</span>
        <span className="text-sm text-soft">{progressText(entry, t)}</span>
      </span>
      <IconChevronRight size={20} aria-hidden className="flex-none text-soft" />
    </Link>
  );
}
