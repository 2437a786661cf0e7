/*
 * Opens a coaching draft and lets it be worked through question by question, read as a live guide,
 * or compared with earlier reflections in a table. The outer component reads the draft for the
 * session in the address and mounts the inner one only when draft and reflections are both there.
 * From then on the entry lives in a reducer: child components dispatch actions to it, and an
 * effect stores the result as a draft after each change. Saving turns the entry into a reflection
 * and then leaves it, while the live list of reflections flows back in and updates an entry that
 * is being edited.
 */
import { useEffect, useMemo, useReducer, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link, useSearchParams } from 'react-router';
import { NOT_READ, useIsReplaced, useReflections, useSession, useSessionReflections } from '../db/live';
import { REFLECTION_FIELDS, type Reflection } from '../db/types';
import { formatDay } from '../i18n/format';
import { localDateKey } from '../lib/dates';
import { despiteLeaving, onReturn } from '../lib/leaving';
import { askConfirm } from '../ui/ask';
import { useBusyAction } from '../ui/useBusyAction';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import { DraftLink } from './DraftLink';
import { type Draft, keepDraft, openDraft, readSessionDrafts } from './drafts';
import { EntryQuestion } from './EntryQuestion';
import { type CoachingEntry, entryReducer, isUnsaved, saysTheSame, toReflectionInput } from './entry';
import { History } from './History';
import { Intro } from './Intro';
import { LiveQuestion } from './LiveQuestion';
import { buildCoachingQuestions, progressText } from './questions';
import { ReflectionTable } from './ReflectionTable';
import { deleteReflection, restoreReplaced, saveReflection } from './saveReflection';

/**
 * The order here is the order of the buttons in the mode switch.
 */
const COACHING_MODES = ['single', 'live', 'table'] as const;
type CoachingMode = (typeof COACHING_MODES)[number];
const MODE_LABELS = { single: 'page.modeSingle', live: 'page.modeLive', table: 'page.modeTable' };

/** The five questions, alone or as a pair, and what earlier coachings answered. The address may name a session. */
export function CoachingPage() {
  const [query, setQuery] = useSearchParams();
  // A missing or non-numeric parameter ends as 0, which stands for no session throughout:
  // Number(null) is 0, and Number('abc') is NaN, which the fallback turns into 0.
  const sessionId = Number(query.get('sessionId')) || 0;
  // The draft is kept together with the session and visit it was read for, so that rendering can
  // tell whether it still fits the address.
  const [opened, setOpened] = useState<Pick<CoachingProps, 'draft' | 'others' | 'ofSession'> & { visit: number }>();
  // The reducer ignores its action, so countVisit can be handed over as a plain callback. Each
  // call makes the effect below read the draft again.
  const [visit, countVisit] = useReducer((count: number) => count + 1, 0);
  // Whoever comes back to the page may have gone on with it in the one that was shown meanwhile.
  useEffect(() => onReturn(countVisit), []);
  // Reads are asynchronous and may finish out of order. When the address or the visit changes, the
  // cleanup marks the running read as outdated, so that a slow one cannot overwrite the newer
  // draft.
  useEffect(() => {
    let isLatest = true;
    const open = async () => {
      const draft = await openDraft(sessionId);
      // Other drafts are listed only where the address names no session. The draft that was opened
      // may itself belong to a session, and is then left out so that it isn't offered twice.
      const others = sessionId ? [] : (await readSessionDrafts()).filter((other) => other.sessionId !== draft.sessionId);
      if (isLatest) setOpened({ draft, others, ofSession: sessionId, visit });
    };
    void despiteLeaving(open);
    return () => {
      isLatest = false;
    };
  }, [sessionId, visit]);
  // Watches the session of the opened draft, which can be set even where the address names none.
  const isReplaced = useIsReplaced(useSession(opened?.draft.sessionId));
  useEffect(() => {
    if (!isReplaced) return;
    // Drops the session from the address without adding a history entry. That alone would not
    // reopen anything if the address had no session to begin with, hence the counted visit as
    // well.
    setQuery({}, { replace: true });
    countVisit();
  }, [isReplaced, setQuery]);
  // Called ahead of the early return, since hooks have to run in the same order in every render.
  const reflections = usePageReflections(sessionId);
  // Shown once it is complete: the introduction is another one where there is a coaching, and neither gives way to the other.
  if (opened?.ofSession !== sessionId || !reflections) return null;
  // The inner component takes its starting state from the draft once, at mounting. Draft id and
  // visit in the key force a new mount whenever a draft has been read anew; without them the old
  // entry would stay on screen.
  return <Coaching key={`${opened.draft.id} ${opened.visit}`} {...opened} reflections={reflections} />;
}

interface CoachingProps {
  draft: Draft;
  /** What is half-written for other sessions. */
  others: Draft[];
  /** The session that the page was opened for; 0 where it is none. */
  ofSession: number;
  reflections: Reflection[];
}

function Coaching({ draft, others, ofSession, reflections }: CoachingProps) {
  const { t } = useTranslation('coaching');
  const questions = useMemo(() => buildCoachingQuestions(t), [t]);
  const [entry, dispatch] = useReducer(entryReducer, draft.entry);
  // Always points to the entry of the latest render. The save below runs across several renders
  // and would otherwise see only the entry it was started with.
  const latestEntry = useRef(entry);
  latestEntry.current = entry;
  /** What is half-written for a session goes on also where the page was opened without one. */
  const [draftSession, setDraftSession] = useState(draft.sessionId);
  // The draft remembers only whether it was in live mode, so one left in the table opens in single
  // mode.
  const [mode, setMode] = useState<CoachingMode>(draft.live ? 'live' : 'single');
  const [entryShown, setEntryShown] = useState(true);
  const [rhetoricHelp, setRhetoricHelp] = useState(true);
  const [openTip, setOpenTip] = useState<string>();
  const [deletingId, setDeletingId] = useState<number>();

  // Stores the entry with the session and mode of the current render, without waiting for the
  // write to finish.
  const keep = (entry: CoachingEntry) => void keepDraft({ ...draft, sessionId: draftSession, entry, live: mode === 'live' });
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is kept changes with these alone
  useEffect(() => keep(entry), [entry, mode]);

  // The stored version of what is being edited. It is undefined for a new entry, and also when the
  // reflection isn't in the list of this page.
  const edited = reflections.find(({ id }) => id === entry.editing?.id);
  const isReplaced = useIsReplaced(edited);
  // An edited reflection brings its own session, a new entry has that of the draft. The 0 becomes
  // undefined because the banner is rendered with &&, which would print a 0 on the page.
  const sessionId = (entry.editing ? edited?.sessionId : draftSession) || undefined;
  // Keeps the entry in step with the database: a changed stored reflection is passed to the
  // reducer, and a replaced one clears the entry.
  useEffect(() => {
    if (isReplaced) dispatch({ type: 'clear' });
    else if (edited) dispatch({ type: 'follow', reflection: edited });
  }, [edited, isReplaced]);

  const startNew = () => {
    dispatch({ type: 'clear' });
    setEntryShown(true);
    // The table has no room for it.
    if (mode === 'table') setMode('single');
  };
  /** Shows the entry too: begun in live mode, it is written on and saved in single mode. */
  const startQuestions = () => {
    dispatch({ type: 'goTo', question: 0 });
    setEntryShown(true);
  };
  // Ends the current entry. If others are waiting in it, the entry area stays open and the session
  // is kept; otherwise the area closes and the session falls back to the one the page was opened
  // for.
  const leaveEntry = () => {
    const goesOn = entry.waiting.length > 0;
    dispatch({ type: 'leave' });
    setEntryShown(goesOn);
    if (!goesOn) setDraftSession(ofSession);
  };
  const { offer, offers } = useRestoreOffers();
  // Leaving comes first, yet entry and draftSession still hold the values of this render. The
  // check for unsaved text and the offer to take it back therefore work on what was there before
  // leaving.
  const cancel = () => {
    leaveEntry();
    if (!isUnsaved(entry)) return;
    offer(progressText(entry, t), () => {
      dispatch({ type: 'takeBack', entry });
      setDraftSession(draftSession);
      setMode('single');
      setEntryShown(true);
    });
  };
  // Saves until the text written equals the text on screen. Say a new entry is saved and gets id 7
  // while another word is typed: the comparison fails, and the second round passes id 7 along, so
  // that both rounds concern the same reflection.
  const saving = useBusyAction(async () => {
    let written: CoachingEntry;
    let id = entry.editing?.id;
    do {
      written = latestEntry.current;
      id = await saveReflection({ ...toReflectionInput(written, localDateKey(), sessionId), ...(id && { id }) });
      // What was typed meanwhile belongs to it, too.
    } while (!saysTheSame(written, latestEntry.current));
    // Here too, since the page may have been left while it was being saved.
    keep(entryReducer(written, { type: 'leave' }));
    // Only reached when the loop has ended, so a failed save leaves the entry open with its text.
    leaveEntry();
    // A new entry can come back with the id of a reflection that was already listed, which means
    // it took that one's place. The list is the one from before the save, so it still has the
    // earlier answers. They are offered for restoring under the first non-empty answer, and not at
    // all if there was none.
    const replaced = entry.editing ? undefined : reflections.find((earlier) => earlier.id === id);
    const answer = REFLECTION_FIELDS.map((field) => replaced?.[field]).find(Boolean);
    if (replaced && answer) offer(answer, () => restoreReplaced(replaced));
  });

  // Blocked during a save: the save loop reads the latest entry, so a reflection loaded meanwhile
  // would be written under the id of the one being saved.
  const edit = (reflection: Reflection) => {
    if (saving.busy) return;
    dispatch({ type: 'load', reflection });
    setMode('single');
    setEntryShown(true);
  };
  const deletion = useBusyAction(deleteReflection, 'actions.delete');
  // The reducer forgets the id only after the deletion has succeeded. The deletingId is reset
  // either way, which enables the delete buttons again.
  const remove = async (id: number) => {
    if (!askConfirm(t('page.confirmDelete'))) return;
    setDeletingId(id);
    if (await deletion.run(id)) dispatch({ type: 'forget', id });
    setDeletingId(undefined);
  };

  // Live mode always works on the entry, single mode only while it is shown, the table never.
  const working = mode === 'live' || (mode === 'single' && entryShown);
  // An index with no question, such as -1 before the first, gives undefined, and the introduction
  // appears instead.
  const question = working ? questions[entry.current] : undefined;
  // The place changes with the mode, the question and the edited reflection, but not with typing,
  // so the page doesn't jump while an answer is written.
  const { page, card } = useStartAtTop(`${mode} ${question?.key} ${entry.editing?.id}`, question !== undefined);
  return (
    <div
      ref={page}
      data-coaching-step={entry.current + 1}
      data-coaching-session={sessionId}
      className="flex scroll-mt-4 flex-col gap-4"
    >
      <header className="flex flex-wrap items-center gap-3 [reading-flow:flex-visual]">
        <div className="mr-auto">
          <h1 tabIndex={-1} className="outline-none">
            {t('page.title')}
          </h1>
          <p className="text-sm text-soft">{t('page.subtitle')}</p>
        </div>
        <ModeSwitch mode={mode} onSwitch={setMode} />
        {mode === 'live' && (
          <label className="flex min-h-11 items-center gap-3 text-sm print:hidden">
            <input
              type="checkbox"
              checked={rhetoricHelp}
              onChange={(event) => setRhetoricHelp(event.target.checked)}
              className="size-5 accent-fill-primary"
            />
            {t('page.rhetoricHelp')}
          </label>
        )}
        {!entryShown && (
          <button type="button" onClick={startNew} className={`btn ${working ? 'btn-outline' : 'btn-primary'}`}>
            {t('page.newCoaching')}
          </button>
        )}
      </header>

      {offers}
      {sessionId && <SessionBanner sessionId={sessionId} />}
      {others.map((other) => (
        <DraftLink key={other.id} draft={other} />
      ))}

      {mode === 'table' ? (
        <ReflectionTable reflections={reflections} onEdit={edit} onDelete={remove} deletingId={deletingId} />
      ) : (
        <div ref={card} className="flex scroll-mt-2 flex-col gap-6">
          {working && !question && <Intro known={reflections.length > 0} onStart={startQuestions} />}
          {question && mode === 'live' && (
            <LiveQuestion
              entry={entry}
              question={question}
              dispatch={dispatch}
              rhetoricHelp={rhetoricHelp}
              openTip={openTip}
              onOpenTip={setOpenTip}
            />
          )}
          {question && mode === 'single' && (
            <EntryQuestion
              key={entry.editing?.id ?? 0}
              entry={entry}
              questions={questions}
              question={question}
              dispatch={dispatch}
              onCancel={cancel}
              onSave={saving.run}
              saving={saving.busy}
            />
          )}
          {reflections.length > 0 && (
            <History
              reflections={reflections}
              editedDate={entry.editing?.date}
              onEdit={edit}
              onDelete={remove}
              deletingId={deletingId}
            />
          )}
          {reflections.length === 0 && !entryShown && (
            <div className="card flex flex-col items-center gap-4 px-4 py-8 text-center">
              <p className="text-soft">{t('page.emptyState')}</p>
              <button type="button" onClick={startNew} className="btn btn-outline">
                {t('page.startFirst')}
              </button>
            </div>
          )}
        </div>
      )}
    </div>
  );
}

function ModeSwitch({ mode, onSwitch }: { mode: CoachingMode; onSwitch: (mode: CoachingMode) => void }) {
  const { t } = useTranslation('coaching');
  return (
    <div className="fit-columns print:hidden w-full gap-1 rounded-card bg-raised p-1 sm:order-last sm:w-auto sm:[--least:auto]">
      {COACHING_MODES.map((choice) => (
        <button
          key={choice}
          type="button"
          aria-pressed={mode === choice}
          onClick={() => onSwitch(choice)}
          className="btn btn-plain px-2 sm:px-4"
        >
          {t(MODE_LABELS[choice])}
        </button>
      ))}
    </div>
  );
}

/** Undefined until they have been read. */
function usePageReflections(sessionId: number): Reflection[] | undefined {
  // Both hooks run in every render, as hooks must not be called conditionally; the session id then
  // decides which result counts.
  const all = useReflections();
  const ofSession = useSessionReflections(sessionId);
  const shown = sessionId ? ofSession : all;
  return shown === NOT_READ ? undefined : shown;
}

/**
 * Every question starts at its top, and on a phone it gets the whole screen, so that the same things always stand in the
 * same place. What follows the last question starts at the top of the page.
 */
function useStartAtTop(place: string, isQuestion: boolean) {
  const page = useRef<HTMLDivElement>(null);
  const card = useRef<HTMLDivElement>(null);
  // Empty until the first run of the effect. A real place is never empty, as it contains the mode.
  const shown = useRef('');
  useEffect(() => {
    // The effect also runs when only isQuestion changes; the same place must not scroll again.
    if (shown.current === place) return;
    const isOpening = shown.current === '';
    shown.current = place;
    // There the head of the page fills the window.
    const isSideways = window.innerHeight < 480;
    // On opening, the page stays where it is, except for a question in a window less than 480
    // pixels high. The place has been noted by then, so the next change counts as a move.
    if (isOpening && !(isQuestion && isSideways)) return;
    const start = isQuestion ? card.current : page.current;
    const isPhone = window.innerWidth < 640 || isSideways;
    // On a small window a question is always brought to the top. Elsewhere scrolling happens only
    // if the start lies above the visible part: at 1200 by 900 a top of -120 scrolls, a top of 200
    // does not.
    if (start && ((isQuestion && isPhone) || start.getBoundingClientRect().top < 0)) start.scrollIntoView();
    // The button that led here may be gone, and the focus with it, or it stands far behind what comes next.
    if (document.activeElement?.matches('body, [data-leads-on] *')) start?.querySelector<HTMLElement>('[tabindex="-1"]')?.focus();
  }, [place, isQuestion]);
  return { page, card };
}

function SessionBanner({ sessionId }: { sessionId: number }) {
  const { t } = useTranslation('coaching');
  const session = useSession(sessionId);
  // Nothing is drawn while there is no session to show, so the banner may appear later than the
  // rest.
  if (!session) return null;
  return (
    <div className="card flex flex-wrap items-center justify-between gap-x-2 py-2 pr-1 pl-4">
      <div className="min-w-0 flex-1 basis-40">
        <p className="text-xs text-soft">{t('page.coachingForSession')}</p>
        <p className="font-semibold break-words">{session.prozess || t('session:card.noName')}</p>
        <p className="text-sm break-words text-soft">
          {[formatDay(session.aufnahmedatum), session.mitarbeiter].filter(Boolean).join(' · ')}
        </p>
      </div>
      <Link to={`/session/${session.id}`} className="btn btn-plain flex-none px-3 text-primary">
        {t('page.goToSession')}
      </Link>
    </div>
  );
}
