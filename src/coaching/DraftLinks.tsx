/*
 * Renders links back to half-written coachings, one card per draft. Each card looks up its session
 * for the title and works out from the entry which question has been reached, with a separate
 * wording when an existing reflection is being edited.
 */
import { IconChevronRight } from '@tabler/icons-react';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { useSession } from '../db/live';
import { formatDay } from '../i18n/format';
import { type Draft, readSessionDrafts } from './drafts';
import { COACHING_QUESTIONS } from './questions';

/** The ways back to what is half-written for a recording: the navigation leads to the page without one. */
export function DraftLinks() {
  const [drafts] = useState(readSessionDrafts);
  return drafts.map((draft) => <DraftLink key={draft.id} draft={draft} />);
}

function DraftLink({ draft: { sessionId, entry } }: { draft: Draft }) {
  const { t } = useTranslation('coaching');
  const session = useSession(sessionId);
  // A draft whose session is not available shows no card.
  if (!session) return null;
  // The index counts from 0 and the step shown from 1. An index of 2 reads as step 3, while -1
  // would give 0 and is raised to 1.
  const place = { step: Math.max(1, entry.current + 1), total: COACHING_QUESTIONS.length };
  return (
    <Link
      to={`/coaching?sessionId=${sessionId}`}
      className="card flex items-center justify-between gap-2 py-2 pr-3 pl-4 hover:border-primary"
    >
      <span className="flex min-w-0 flex-col">
        <span className="text-xs text-soft">{t('page.coachingForSession')}</span>
        <span className="font-semibold break-words">{session.prozess}</span>
        <span className="text-sm text-soft">
          {entry.editing
            ? t('page.editingProgress', { ...place, date: formatDay(entry.editing.date) })
            : t('page.newProgress', place)}
        </span>
      </span>
      <IconChevronRight size={20} aria-hidden className="flex-none text-soft" />
    </Link>
  );
}
