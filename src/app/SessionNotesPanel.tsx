/*
 * Lets the user write, read and delete notes on the session that the address or a link points to.
 * The outermost component owns the unsaved texts, one for each pair of session and path, and
 * passes the current one down together with a function to change it. Below it, one component
 * switches between button and open panel, and the panel holds the form and the list. Saved notes
 * go to the database and come back through a live query, so the form never touches the list.
 */
import { IconPencil, IconX } from '@tabler/icons-react';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { useDbQuery, useIsReplaced, useSession } from '../db/live';
import { db } from '../db/schema';
import type { SessionNote } from '../db/types';
import { formatTime } from '../i18n/format';
import { useEscape } from '../ui/Dialog';
import { IconButton } from '../ui/IconButton';
import { useKeptPage } from '../ui/keptPage';
import { onFirstTap } from '../ui/onFirstTap';
import { useBusyAction } from '../ui/useBusyAction';
import { useFailureToast } from '../ui/useFailureToast';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import { CornerButton } from './CornerButton';
import {
  addNote,
  getActiveCoachingCard,
  getNotesPageLabel,
  getNotesSessionId,
  NOTE_MAX_LENGTH,
  useActiveCoachingCard,
  useLinkedSessionId,
} from './notes';

const SAVED_MS = 1500;

/** Notes, in the corner of every page on which a session is worked on. Elsewhere something else stands there. */
export function SessionNotesPanel({ withoutSession }: { withoutSession: ReactNode }) {
  const { pathname, search } = useLocation();
  const [texts, setTexts] = useState<Record<string, string>>({});
  const linkedSessionId = useLinkedSessionId(pathname);
  // A session named by the address wins over the linked one.
  const sessionId = getNotesSessionId(pathname, new URLSearchParams(search)) ?? linkedSessionId;
  const session = useSession(sessionId);
  const isReplaced = useIsReplaced(session);

  // What was typed waits where it belongs, while the panel is closed and while other pages are shown.
  const place = `${sessionId} ${pathname}`;
  const text = texts[place] ?? '';
  // Takes a function instead of a text, so that a change made after a wait works on what is typed
  // by then. `at` lets a text of another place be changed too.
  const changeText = (change: (typed: string) => string, at = place) =>
    setTexts((typed) => ({ ...typed, [at]: change(typed[at] ?? '') }));
  // Emptied texts stay in the record as '' and are passed over here.
  const waiting = Object.keys(texts).filter((at) => at !== place && texts[at]);
  // Any unsaved text counts, including one that belongs to another page.
  useKeptPage(Object.values(texts).some(Boolean));

  // Sets state while rendering. The check for `text` ends this: the next pass finds it empty,
  // whereas without it the component would render forever.
  if (isReplaced && text) changeText(() => '');
  // A text still in the form keeps it on screen even when the session is null. The place starts
  // with the session's number, so '7 /coaching' gives 7.
  return (
    <>
      {waiting.map((at) => (
        <WaitingText key={at} sessionId={Number(at.split(' ')[0])} onGone={() => changeText(() => '', at)} />
      ))}
      {sessionId && !isReplaced && (session !== null || text) ? (
        <Notes key={sessionId} sessionId={sessionId} path={pathname} text={text} onText={changeText} />
      ) : (
        withoutSession
      )}
    </>
  );
}

/** Tells of a text out of sight that it has gone with its session. */
function WaitingText({ sessionId, onGone }: { sessionId: number; onGone: () => void }) {
  const session = useSession(sessionId);
  const isGone = useIsReplaced(session) || session === null;
  // Runs after every render, as `onGone` is a new function each time. It ends by itself: the
  // emptied text drops out of the waiting ones, and this component with it. The parent's state
  // must not be set during this component's render, hence an effect.
  useEffect(() => {
    if (isGone) onGone();
  });
  return null;
}

interface DraftProps {
  sessionId: number;
  path: string;
  text: string;
  onText: (change: (typed: string) => string) => void;
}

/** Open over the pages of one session: it must not cover the next one's. */
function Notes(draft: DraftProps) {
  const { t } = useTranslation('common');
  // The caller keys this component by session, so another session starts with the panel closed,
  // while a change of path leaves it open.
  const [open, setOpen] = useState(false);
  const opener = useRef<HTMLButtonElement>(null);
  if (!open) return <CornerButton ref={opener} icon={IconPencil} label={t('notes.label')} onClick={() => setOpen(true)} />;

  const close = () => {
    // The button does not exist while the panel is open. The flush puts it into the page at once;
    // otherwise the ref would still be null and the focus would be lost.
    flushSync(() => setOpen(false));
    opener.current?.focus();
  };
  return <OpenPanel {...draft} onClose={close} />;
}

function OpenPanel({ onClose, ...draft }: DraftProps & { onClose: () => void }) {
  const { sessionId, path } = draft;
  const { t } = useTranslation('common');
  const panel = useRef<HTMLDivElement>(null);
  const page = getNotesPageLabel(path, t);
  const notes = useDbQuery(() => readNotes(sessionId), [sessionId], []);
  const { offer, offers } = useRestoreOffers();
  const reportDeletion = useFailureToast('actions.delete');
  // The whole note is kept for the offer, so that taking it up adds the same note again. The
  // failure handler is the second argument of `then`, so it hears only of a failed deletion, not
  // of an error in the offer.
  const remove = (note: SessionNote) =>
    db.sessionNotes.delete(note.id).then(() => offer(note.text, () => addNote(note)), reportDeletion);
  useEscape(onClose);
  // Moves the focus into the panel once, on opening. `tabIndex` -1 lets the panel take it without
  // becoming a tab stop.
  useEffect(() => panel.current?.focus(), []);

  // The form's key holds path and session, so a "saved" message does not follow to another page.
  // The text survives this because it lives further up.
  return (
    <div
      ref={panel}
      role="dialog"
      aria-label={t('notes.label')}
      tabIndex={-1}
      className="fixed bottom-[calc(var(--tabs)+1rem)] left-[calc(var(--rail)+1rem)] z-40 card flex max-h-[70dvh] flat:max-h-[calc(100dvh-2rem)] w-80 max-w-[calc(100%-2rem)] flex-col gap-3 overflow-y-auto p-3 shadow-lg outline-none print:hidden"
    >
      <div className="sticky -top-3 z-1 -mt-3 flex items-start justify-between gap-2 bg-card pt-3">
        <div className="min-w-0">
          <h2 className="font-semibold">{t('notes.title')}</h2>
          <p className="text-sm text-soft">
            {page}
            {path === '/coaching' && <CardOfPage />}
          </p>
        </div>
        <IconButton icon={IconX} label={t('notes.close')} onClick={onClose} />
      </div>
      <NoteForm key={`${path} ${sessionId}`} {...draft} page={page} />
      {offers}
      {notes.length > 0 && (
        <ul className="flex max-h-[40dvh] flex-none flex-col gap-2 overflow-y-auto">
          {notes.map((note) => (
            <li key={note.id} className="flex items-start gap-1 rounded-control bg-raised py-1 pl-3 text-sm">
              <div className="min-w-0 flex-1 py-1">
                <p className="flex flex-wrap items-center gap-x-2 text-xs text-soft">
                  <span className="break-all">{note.page}</span>
                  {note.coachingCard && <span className="chip bg-card">{t('notes.card', { nr: note.coachingCard })}</span>}
                  <span className="tabular-nums">{formatTime(note.createdAt)}</span>
                </p>
                <p className="break-words whitespace-pre-wrap">{note.text}</p>
              </div>
              <IconButton
                icon={IconX}
                label={t('notes.deleteNote')}
                className="btn-remove"
                // A double tap would also delete the note that moves up.
                onClick={onFirstTap(() => remove(note))}
              />
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}

function CardOfPage() {
  const { t } = useTranslation('common');
  // The question mark stands in while no card is active.
  return <> — {t('notes.card', { nr: useActiveCoachingCard() ?? '?' })}</>;
}

function NoteForm({ sessionId, path, page, text, onText }: DraftProps & { page: string }) {
  const { t } = useTranslation('common');
  const [savedAt, setSavedAt] = useState(0);
  // If adding the note fails, the lines after it do not run, and the text stays in the field.
  const { run: save, busy } = useBusyAction(async () => {
    // Read at the moment of saving, and only on the coaching page. Without a card the property is
    // left out altogether.
    const coachingCard = path === '/coaching' ? getActiveCoachingCard() : undefined;
    const note = { sessionId, page, text: text.trim(), createdAt: Date.now() };
    await addNote(coachingCard ? { ...note, coachingCard } : note);
    // What was typed meanwhile is in no note yet.
    onText((typed) => (typed === text ? '' : typed));
    setSavedAt(Date.now());
  });

  // 0 means that there is nothing to tell. Any other value shows the message in place of the
  // button for 1.5 seconds, and the cleanup stops the timer when the form goes away first.
  useEffect(() => {
    if (!savedAt) return;
    const timer = setTimeout(() => setSavedAt(0), SAVED_MS);
    return () => clearTimeout(timer);
  }, [savedAt]);

  // The input is cut by the same measure that the counter shows, so the count cannot pass the
  // limit. A text of blanks alone leaves the button disabled.
  return (
    <div className="flex flex-none flex-col gap-2">
      <textarea
        rows={3}
        aria-label={t('notes.noteLabel')}
        placeholder={t('notes.placeholder')}
        value={text}
        onChange={(event) => onText(() => event.target.value.slice(0, NOTE_MAX_LENGTH))}
        className="field resize-none"
      />
      <div className="flex min-h-11 items-center justify-between">
        <span className="text-xs text-soft tabular-nums">
          {text.length}/{NOTE_MAX_LENGTH}
        </span>
        {savedAt ? (
          <span role="status" className="px-4 text-sm font-semibold text-good">
            {t('notes.saved')}
          </span>
        ) : (
          <button type="button" disabled={busy || !text.trim()} onClick={save} className="btn btn-primary">
            {t('notes.save')}
          </button>
        )}
      </div>
    </div>
  );
}

async function readNotes(sessionId: number): Promise<SessionNote[]> {
  // Sorts from oldest to newest, then turns the list round: notes made at 100, 300 and 200 come
  // out as 300, 200, 100.
  const notes = await db.sessionNotes.where('sessionId').equals(sessionId).sortBy('createdAt');
  return notes.reverse();
}
