/*
 * Shows the session whose id is in the address, with its heading, edit form, recording and
 * coaching. The page waits until both the session and its steps are read, then hands them to an
 * inner component that keeps whether the form and the export dialog are open. Edits are written to
 * the database and come back through the same reads, so no second copy of the session is held
 * here. The autosave badge and the coaching section get little more than the session's id and look
 * up the rest themselves.
 */
import { IconAlertTriangle, IconArrowLeft, IconCheck, IconDeviceFloppy, IconDownload, IconPencil } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link, useLocation, useNavigate, useParams } from 'react-router';
import { readSessionReflections, useDbQuery, useIsReplaced, useSession } from '../db/live';
import { updateSession } from '../db/sessions';
import type { Session, Step } from '../db/types';
import type { AutosaveStatus } from '../exchange/autosaveManager';
import { PERMISSION_DENIED } from '../exchange/autosaveTargets';
import { ExportDialog } from '../exchange/ExportDialog';
import { useAutosave } from '../exchange/useAutosave';
import { hasCurrentRecording } from '../figures/recordings';
import { formatDay, formatTime, labelled } from '../i18n/format';
import { useOwnText } from '../i18n/useOwnText';
import { triggerHaptic } from '../ui/haptics';
import { IconButton } from '../ui/IconButton';
import { Reopenable } from '../ui/Reopenable';
import { useBusyAction } from '../ui/useBusyAction';
import { usePrinting } from '../ui/usePrinting';
import { RecordingView } from './RecordingView';
import { SessionForm } from './SessionForm';
import { useStoredSteps } from './useStoredSteps';
import { recoverLaps } from './writer';

/** The working page of one session. */
export function SessionDetailPage() {
  const { t } = useTranslation(['session', 'common']);
  // A missing or non-numeric id becomes NaN, which the fallback turns into 0, so the hooks below
  // get a plain number in any case.
  const id = Number(useParams().id) || 0;
  const session = useSession(id);
  const isReplaced = useIsReplaced(session);
  const steps = useStoredSteps(id);
  // Runs once when the page opens. A failure is swallowed, as nothing drawn here waits for the
  // result. The void keeps the promise from being returned to React, which expects a clean-up
  // function or nothing.
  useEffect(() => void recoverLaps().catch(() => {}), []);

  // Null says that there is no such session, while undefined, handled further down, says that it
  // is still being read. Treating both alike would flash the not-found text on opening.
  if (session === null || isReplaced) {
    return (
      <div className="flex flex-col items-center gap-4 py-16 text-center">
        <p>{t('detail.notFound')}</p>
        <Link to="/" className="btn btn-outline">
          {t('common:actions.back')}
        </Link>
      </div>
    );
  }
  // An empty list of steps passes this test, so a session without steps is drawn as well.
  if (!session || !steps) return null;
  // The key makes another id mount a fresh component. Without it, an open form or export dialog
  // would carry over to the next session.
  return <LoadedSession key={id} session={session} steps={steps} />;
}

function LoadedSession({ session, steps }: { session: Session; steps: Step[] }) {
  const { t } = useTranslation('session');
  const [editing, setEditing] = useState(false);
  const [exporting, setExporting] = useState(false);
  // Its busy flag goes to the form as saving, and the result of run decides whether the form
  // closes.
  const save = useBusyAction(updateSession);
  const navigate = useNavigate();
  const isFromList = useLocation().state?.isFromList;

  // Shared by the heading and the pencil, so either one closes what the other has opened.
  const toggleEditing = () => {
    triggerHaptic('light');
    setEditing(!editing);
  };

  return (
    <div className="flex flex-col gap-4">
      <header className="relative flex gap-1 sm:items-center">
        <Link
          to="/"
          // Back to the place in the list, with what was searched for.
          onClick={(event) => {
            // Without the list as the previous entry, going back could lead anywhere, so the link
            // then leads to the start page by itself. With Ctrl, Cmd or Shift held, the browser
            // opens a tab or window of its own, which preventing the event would stop.
            if (!isFromList || event.ctrlKey || event.metaKey || event.shiftKey) return;
            // The router's link does nothing once the event is prevented. Otherwise it would add
            // an entry for the start page on top of the step back.
            event.preventDefault();
            navigate(-1);
          }}
          className="btn btn-icon btn-plain"
          aria-label={t('detail.backToOverview')}
          title={t('detail.backToOverview')}
        >
          <IconArrowLeft size={20} aria-hidden />
        </Link>
        <div className="relative min-w-0 flex-1">
          <h1>
            {/* The heading's button covers the line below it too. */}
            <button
              type="button"
              title={t('detail.edit')}
              aria-expanded={editing}
              className="line-clamp-2 w-full wrap-anywhere text-left after:absolute after:inset-0"
              onClick={toggleEditing}
            >
              {session.prozess || t('card.noName')}
            </button>
          </h1>
          <p className="text-sm text-soft max-sm:flex max-sm:min-h-11 max-sm:items-center max-sm:pr-[140px]">
            <span className="line-clamp-2 sm:line-clamp-1">
              {[formatDay(session.aufnahmedatum), session.mitarbeiter].filter(Boolean).join(' · ')}
            </span>
          </p>
        </div>
        {/* On phones beside the second line, so that the heading has the whole first one. */}
        <div className="flex gap-1 max-sm:absolute max-sm:right-0 max-sm:bottom-0">
          <IconButton icon={IconPencil} label={t('detail.editSession')} aria-expanded={editing} onClick={toggleEditing} />
          <AutosaveBadge sessionId={session.id} />
          {steps.length > 0 && (
            <IconButton
              icon={IconDownload}
              label={t('detail.exportSession')}
              onClick={() => {
                triggerHaptic('light');
                setExporting(true);
              }}
            />
          )}
        </div>
      </header>

      <Reopenable open={editing} offer={{ whatWent: t('detail.editSession'), reopen: () => setEditing(true) }}>
        <SessionForm
          initial={session}
          saving={save.busy}
          onCancel={() => setEditing(false)}
          onSubmit={async (_, changes) => {
            // Hands over the changes and leaves out the full record, which may be out of date in
            // the other fields. The answer is returned as well, because the form resets itself on
            // true.
            const isSaved = await save.run(session.id, changes);
            if (isSaved) setEditing(false);
            return isSaved;
          }}
        />
      </Reopenable>

      <RecordingView session={session} steps={steps} />
      <CoachingSection sessionId={session.id} hasMeasurements={hasCurrentRecording(steps)} />
      {exporting && <ExportDialog session={session} steps={steps} onClose={() => setExporting(false)} />}
    </div>
  );
}

/**
 * One icon for each state; satisfies turns a forgotten or misspelt state into a type error. The
 * icons are hidden from screen readers, since the label beside them says the same.
 */
const AUTOSAVE_ICONS = {
  idle: <IconDeviceFloppy size={20} aria-hidden className="text-soft" />,
  saving: <IconDeviceFloppy size={20} aria-hidden className="animate-pulse text-primary" />,
  saved: <IconCheck size={20} aria-hidden className="text-good" />,
  error: <IconAlertTriangle size={20} aria-hidden className="text-bad" />,
} satisfies Record<AutosaveStatus['state'], unknown>;

/**
 * Draws nothing where autosave isn't supported, and a set-up button until it is configured. After
 * that it shows the state: as plain content on mobile, elsewhere as a button that lets the folder
 * be chosen again.
 */
function AutosaveBadge({ sessionId }: { sessionId: number }) {
  const { t } = useTranslation('session');
  const ownText = useOwnText('session');
  const { status, configured, isSupported, isMobile, pickDirectory } = useAutosave(sessionId);
  if (!isSupported) return null;
  if (!configured) return <IconButton icon={IconDeviceFloppy} label={t('autosave.setup')} onClick={() => pickDirectory()} />;

  // Stays undefined unless a save went through and its time is known. The label then falls back to
  // another text, and the span below remains for screen readers alone.
  const savedAt =
    status.state === 'saved' && status.lastSavedAt
      ? t('autosave.lastSaved', {
          time: formatTime(status.lastSavedAt),
        })
      : undefined;
  const failed = ownText('autosave.error', labelled(t('common:misc.error'), t('autosave.setup')));
  // A lost permission has a text of its own; for other errors the message is joined to the general
  // one.
  const failure =
    status.error === PERMISSION_DENIED ? ownText('autosave.permissionLost', failed) : labelled(failed, status.error);
  // The time of the last save comes first, then a failure. Idle, saving, and saved without a time
  // all end at the general text.
  const label = savedAt ?? (status.state === 'error' ? failure : t('autosave.active'));
  const content = (
    <>
      {AUTOSAVE_ICONS[status.state]}
      <span className={savedAt ? 'sr-only sm:not-sr-only' : 'sr-only'}>{label}</span>
    </>
  );
  if (isMobile) {
    return (
      <span title={label} className="flex min-h-11 min-w-11 items-center justify-center gap-2 text-sm text-soft">
        {content}
      </span>
    );
  }
  const choose = ownText('autosave.pickFolder', t('autosave.setup'));
  return (
    <button
      type="button"
      title={`${label} – ${choose}`}
      className="btn btn-plain min-w-11 px-2 font-normal text-soft"
      onClick={() => pickDirectory()}
    >
      {content}
      <span className="sr-only">{choose}</span>
    </button>
  );
}

const SHOWN_ANSWER_LENGTH = 70;

/**
 * Cuts at the first line break, then at the length above: a single line of 100 characters gives
 * its first 70, and an empty answer gives an empty text. Splitting yields at least one part, so
 * the fallback is there for the type checker.
 */
function firstLine(answer: string): string {
  return (answer.split('\n')[0] ?? '').slice(0, SHOWN_ANSWER_LENGTH);
}

/**
 * Coaching starts from measured times. A link can't be disabled, so without any a disabled button
 * takes its place, and the reason is written out below.
 */
function CoachingSection({ sessionId, hasMeasurements }: { sessionId: number; hasMeasurements: boolean }) {
  const { t } = useTranslation('session');
  const printing = usePrinting();
  // On paper nothing can be opened to read on, so printing gets the full answer and the screen its
  // first line.
  const shown = (answer: string) => (printing ? answer : firstLine(answer));
  // Undefined until they are read: that there are none is not said before.
  const reflections = useDbQuery(() => readSessionReflections(sessionId), [sessionId]);
  // Shared by the start link and by each reflection below, so these open the session's coaching
  // and not one entry of it.
  const coaching = `/coaching?sessionId=${sessionId}`;
  return (
    <section className="card flex flex-col gap-3 p-4">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <h2 className="text-xl font-bold">{t('detail.coaching')}</h2>
        {hasMeasurements ? (
          <Link to={coaching} className="btn btn-outline">
            {t('detail.startCoaching')}
          </Link>
        ) : (
          <button type="button" disabled className="btn btn-outline" title={t('detail.recordCycleFirst')}>
            {t('detail.startCoaching')}
          </button>
        )}
      </div>
      {/* The tooltip is out of reach for touch and keyboard. */}
      {!hasMeasurements && <p className="text-sm">{t('detail.recordCycleFirst')}</p>}
      {reflections?.length === 0 && <p className="text-sm text-soft">{t('detail.noCoaching')}</p>}
      {reflections?.map(({ id, date, targetState, nextExperiment }) => (
        <Link
          key={id}
          to={coaching}
          className="flex min-h-11 break-inside-avoid flex-col justify-center rounded-control bg-raised px-3 py-2 text-sm"
        >
          <span className="text-soft tabular-nums">{formatDay(date)}</span>
          {targetState && (
            <span className="truncate">
              {t('detail.targetLabel')}
              {shown(targetState)}
            </span>
          )}
          {nextExperiment && (
            <span className="truncate">
              {t('detail.experimentLabel')}
              {shown(nextExperiment)}
            </span>
          )}
        </Link>
      ))}
    </section>
  );
}
