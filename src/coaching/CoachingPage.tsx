import { useCallback, useEffect, useMemo, useReducer, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link, useSearchParams } from 'react-router';
import { useReflections, useSession, useSessionReflections } from '../db/live';
import { deleteReflection } from '../db/reflections';
import type { Reflection } from '../db/types';
import { localDay } from '../lib/dates';
import { askConfirm } from '../ui/ask';
import { useBusyAction } from '../ui/useBusyAction';
import { EntryQuestion } from './EntryQuestion';
import { emptyEntry, entryReducer, toReflectionInput } from './entry';
import { History } from './History';
import { Intro } from './Intro';
import { LiveQuestion } from './LiveQuestion';
import { buildCoachingQuestions } from './questions';
import { ReflectionTable } from './ReflectionTable';
import { withAllAnswers } from './reflection';
import { saveReflection } from './saveReflection';

const COACHING_MODES = ['single', 'live', 'table'] as const;
type CoachingMode = (typeof COACHING_MODES)[number];
const MODE_LABELS = { single: 'page.modeSingle', live: 'page.modeLive', table: 'page.modeTable' };

/** The five questions, alone or as a pair, and what earlier coachings answered. The address may name a session. */
export function CoachingPage() {
  const [query] = useSearchParams();
  const sessionId = Number(query.get('sessionId')) || undefined;
  return <Coaching key={sessionId ?? 0} sessionId={sessionId} />;
}

function Coaching({ sessionId }: { sessionId: number | undefined }) {
  const { t } = useTranslation('coaching');
  const questions = useMemo(() => buildCoachingQuestions(t), [t]);
  const reflections = usePageReflections(sessionId);
  const [entry, dispatch] = useReducer(entryReducer, undefined, emptyEntry);
  const [mode, setMode] = useState<CoachingMode>('single');
  const [entryShown, setEntryShown] = useState(true);
  const [rhetoricHelp, setRhetoricHelp] = useState(true);
  const [openTip, setOpenTip] = useState<string>();
  const [deletingId, setDeletingId] = useState<number>();
  const content = useStartAtTop(`${entryShown} ${entry.current} ${entry.editing?.id}`);

  const startNew = () => {
    dispatch({ type: 'clear' });
    setEntryShown(true);
  };
  const leaveEntry = useCallback(() => {
    dispatch({ type: 'clear' });
    setEntryShown(false);
  }, []);
  const saving = useBusyAction(async () => {
    await saveReflection(toReflectionInput(entry, localDay(), sessionId));
    leaveEntry();
  });

  const edit = (reflection: Reflection) => {
    dispatch({ type: 'load', reflection });
    setMode('single');
    setEntryShown(true);
  };
  const deletion = useBusyAction(deleteReflection);
  const remove = async (id: number) => {
    if (!askConfirm(t('page.confirmDelete'))) return;
    setDeletingId(id);
    await deletion.run(id);
    setDeletingId(undefined);
  };

  const question = questions[entry.current];
  const working = mode === 'live' || (mode === 'single' && entryShown);
  return (
    <div data-coaching-step={entry.current + 1} className="flex flex-col gap-4">
      <header className="flex flex-wrap items-end justify-between gap-x-6 gap-y-3">
        <div>
          <h1 className="text-xl font-bold">{t('page.title')}</h1>
          <p className="text-sm text-soft">{t('page.subtitle')}</p>
        </div>
        <div className="flex w-full gap-1 rounded-card bg-raised p-1 sm:w-auto">
          {COACHING_MODES.map((choice) => (
            <button
              key={choice}
              type="button"
              aria-pressed={mode === choice}
              onClick={() => setMode(choice)}
              className={`btn flex-1 ${mode === choice ? 'bg-fill-primary text-white' : 'btn-plain hover:bg-card'}`}
            >
              {t(MODE_LABELS[choice])}
            </button>
          ))}
        </div>
      </header>

      {(mode === 'live' || !entryShown) && (
        <div className="flex flex-wrap items-center justify-between gap-2">
          {mode === 'live' && (
            <label className="flex min-h-11 items-center gap-3 text-sm">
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
            <button type="button" onClick={startNew} className="btn btn-primary">
              {t('page.newCoaching')}
            </button>
          )}
        </div>
      )}

      <SessionBanner sessionId={sessionId} />

      {mode === 'table' ? (
        <ReflectionTable reflections={reflections} onEdit={edit} onDelete={remove} deletingId={deletingId} />
      ) : (
        <div ref={content} className="flex flex-col gap-6">
          {working && !question && <Intro onStart={() => dispatch({ type: 'goTo', question: 0 })} />}
          {working && question && mode === 'live' && (
            <LiveQuestion
              entry={entry}
              question={question}
              dispatch={dispatch}
              rhetoricHelp={rhetoricHelp}
              openTip={openTip}
              onOpenTip={setOpenTip}
            />
          )}
          {working && question && mode === 'single' && (
            <EntryQuestion
              key={entry.editing?.id ?? 0}
              entry={entry}
              questions={questions}
              question={question}
              dispatch={dispatch}
              onCancel={leaveEntry}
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

function usePageReflections(sessionId: number | undefined): Reflection[] {
  const all = useReflections();
  const ofSession = useSessionReflections(sessionId);
  const shown = sessionId ? ofSession : all;
  return useMemo(() => shown.map(withAllAnswers), [shown]);
}

/** Brings the top of the element back into view when it shows another place, so that nobody starts halfway down. */
function useStartAtTop(place: string) {
  const element = useRef<HTMLDivElement>(null);
  const shown = useRef(place);
  useEffect(() => {
    if (shown.current === place) return;
    shown.current = place;
    if (element.current && element.current.getBoundingClientRect().top < 0) element.current.scrollIntoView();
  }, [place]);
  return element;
}

function SessionBanner({ sessionId }: { sessionId: number | undefined }) {
  const { t } = useTranslation('coaching');
  const session = useSession(sessionId);
  if (!session) return null;
  return (
    <div className="card flex flex-wrap items-center justify-between gap-x-4 gap-y-1 py-2 pr-2 pl-4">
      <div className="min-w-0">
        <p className="text-xs text-soft">{t('page.coachingForSession')}</p>
        <p className="font-semibold break-words">{session.prozess}</p>
        <p className="text-sm text-soft">{[session.aufnahmedatum, session.mitarbeiter].filter(Boolean).join(' · ')}</p>
      </div>
      <Link to={`/session/${session.id}`} className="btn btn-plain text-primary">
        {t('page.goToSession')}
      </Link>
    </div>
  );
}
