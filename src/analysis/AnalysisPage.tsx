/*
 * Draws the analysis of one session: the choice of session and recording on top, and a grid of
 * section cards that can be moved, hidden, folded and widened. The session id leads to the stored
 * steps and charts, and the steps, cut down to one archived recording if that is chosen, go to the
 * sections. The order comes from the stored layout and is narrowed in stages: sections present for
 * this data, then those not hidden, then those whose content is drawn already. Session, recording
 * and dialog are state of this page, so a change of session has to reset the recording with it.
 */
import { IconEyeOff } from '@tabler/icons-react';
import { memo, type ReactNode, useCallback, useMemo, useState } from 'react';
import { ChartDialog } from '../charts/ChartDialog';
import { useChartConfigs } from '../charts/saved';
import { NOT_READ, useIsReplaced, useSession, useSessions, useSteps } from '../db/live';
import { archivedCount } from '../db/slots';
import type { ChartConfig } from '../db/types';
import { hasCurrentRecording, stepsOfArchived } from '../figures/recordings';
import { useDomainTranslation } from '../i18n/domain';
import { readText, STORAGE_KEYS, writeText } from '../lib/storage';
import { shownSteps } from '../recorder/stepNames';
import { Reopenable } from '../ui/Reopenable';
import { useDrawnParts } from '../ui/useDrawnParts';
import { useReorder } from '../ui/useReorder';
import { WorkflowPanel } from '../workflows/WorkflowPanel';
import { BottleneckSection } from './BottleneckSection';
import { MethodCatalogSection } from './MethodCatalogSection';
import { MudaSection } from './MudaSection';
import { RecordingComparisonChart } from './RecordingComparisonChart';
import { RecordingMenu } from './RecordingMenu';
import { SavedChart } from './SavedChart';
import { SectionCard } from './SectionCard';
import { SessionSelect } from './SessionSelect';
import {
  type AnalysisSectionId,
  analysisSectionIds,
  chartIdFromSectionId,
  isChartSectionId,
  presentSections,
} from './sectionLayout';
import { TaktSection } from './TaktSection';
import { TimeChart } from './TimeChart';
import { useLinkedCalcState } from './useLinkedCalcState';
import { useSectionLayout } from './useSectionLayout';
import { ValueAddSection } from './ValueAddSection';

const CARDS_IN_WINDOW = 2;

/**
 * Neither takes props, so a new render of the page, as during a drag, passes them by.
 */
const Workflows = memo(WorkflowPanel);
const Methods = memo(MethodCatalogSection);

export function AnalysisPage() {
  const { t } = useDomainTranslation('session');
  const sessions = useSessions();
  // A missing or unreadable entry becomes 0 or NaN, and both end as undefined, which stands for no
  // choice yet.
  const [sessionId, setSessionId] = useState(() => Number(readText(STORAGE_KEYS.analysisSessionId)) || undefined);
  // Null means the current measurements. 0 is a real index, the first archived recording, so tests
  // have to compare with null.
  const [recording, setRecording] = useState<number | null>(null);
  // Without a choice the newest session, which stays when a newer one comes.
  if (!sessionId && sessions[0]) setSessionId(sessions[0].id);
  const session = useSession(sessionId);
  // Clearing the id during render lets the next pass pick the first session again. The recording
  // goes too, since its index counted in the session that is gone.
  if (useIsReplaced(session)) {
    setSessionId(undefined);
    setRecording(null);
  }
  // The raw value is kept beside the translated steps because the test for NOT_READ further down
  // goes by identity.
  const storedSteps = useSteps(sessionId);
  const steps = useMemo(() => shownSteps(storedSteps, t), [storedSteps, t]);
  const charts = useChartConfigs(sessionId);
  const [customising, setCustomising] = useState(false);
  // Null is closed, an empty object opens the dialog for a new chart, and one with `existing`
  // opens it for editing.
  const [dialog, setDialog] = useState<{ existing?: ChartConfig } | null>(null);

  // Undefined tells the layout that the charts aren't read yet, which an empty list would pass off
  // as a session without charts.
  const chartIds = useMemo(() => (charts === NOT_READ ? undefined : charts.map(({ id }) => id)), [charts]);
  const { layout, toggleCollapsed, toggleHidden, toggleWidth, move } = useSectionLayout(chartIds);
  const { taken, under, dragging } = useReorder(move);
  const calcState = useLinkedCalcState(sessionId);

  const archived = archivedCount(steps);
  const hasCurrentData = hasCurrentRecording(steps);
  const hasData = hasCurrentData || archived > 0;
  // The chosen index can outlive its recording when the steps change. With 2 archived recordings 0
  // and 1 are valid, and a leftover 2 falls back to the current measurements.
  const shownRecording = recording !== null && recording < archived ? recording : null;
  /** The steps with the chosen recording as their only one. */
  const recordingSteps = useMemo(
    () =>
      shownRecording === null
        ? steps
        : stepsOfArchived(steps, shownRecording).map((step) => ({ ...step, previousRecordings: [] })),
    [steps, shownRecording],
  );
  const names = session?.recordingNames;
  // An empty name counts as none, and the number shown starts at 1: index 0 without a name becomes
  // recording 1.
  const getRecordingName = useCallback(
    (index: number) => names?.[index] || t('analysis.recording', { index: index + 1 }),
    [names, t],
  );
  const addChart = useCallback(() => setDialog({}), []);

  // The one place that stores the id, so a session picked by default isn't remembered as a choice.
  const chooseSession = (id: number) => {
    setSessionId(id);
    setRecording(null);
    writeText(STORAGE_KEYS.analysisSessionId, String(id));
  };

  const chartOf = (id: AnalysisSectionId) => charts.find((chart) => chart.id === chartIdFromSectionId(id));
  const labelOf = (id: AnalysisSectionId): string => {
    if (isChartSectionId(id)) return chartOf(id)?.name ?? t('analysis.comparison');
    // An id outside the known list is shown as it is instead of being looked up as a translation
    // that doesn't exist.
    return (analysisSectionIds as readonly string[]).includes(id) ? t(`analysis.${id}`) : id;
  };

  // Comparison and saved charts get the full steps with their earlier recordings. The other
  // sections take `recordingSteps`, in which a chosen archived recording stands alone.
  const source = { steps, hasCurrentData, getRecordingName, session: session ?? undefined, calcState };
  const renderSectionContent = (id: AnalysisSectionId): ReactNode => {
    if (isChartSectionId(id)) {
      const chart = chartOf(id);
      return chart && <SavedChart {...source} chart={chart} onEdit={setDialog} />;
    }
    switch (id) {
      case 'workflow':
        return <Workflows />;
      case 'methods':
        return <Methods />;
      case 'chart':
        return <TimeChart steps={recordingSteps} />;
      case 'comparison':
        return <RecordingComparisonChart {...source} onAddChart={addChart} />;
      case 'muda':
        // The key makes React build the section anew for another session, so no state is carried
        // over from the previous one. The takt section below does the same.
        return sessionId && <MudaSection key={sessionId} sessionId={sessionId} steps={recordingSteps} />;
      case 'value':
        return <ValueAddSection steps={recordingSteps} />;
      case 'bottleneck':
        return <BottleneckSection steps={recordingSteps} />;
      case 'takt':
        return session && <TaktSection key={session.id} session={session} steps={recordingSteps} />;
      default:
        return null;
    }
  };

  // Turns true once the sessions are read and either the steps are, too, or there is no session to
  // have steps. It isn't set back, so a later change of session doesn't return the page to its
  // undecided state. Until then `hasData` is passed as undefined, which keeps "not known yet"
  // apart from "no data".
  const [begun, setBegun] = useState(false);
  const areStepsRead = storedSteps !== NOT_READ;
  if (!begun && sessions !== NOT_READ && (areStepsRead || sessions.length === 0)) setBegun(true);
  const present = presentSections(layout.order, {
    chosen: sessionId !== undefined,
    hasData: begun ? sessions.length > 0 && hasData : undefined,
  });
  // The grid runs over `present`, so a hidden section keeps its place in the tree as a closed one.
  // This list gives the positions among the visible cards.
  const shown = present.filter((id) => !layout.hidden.includes(id));
  const drawnCards = useDrawnParts(shown.length, CARDS_IN_WINDOW);

  return (
    <div className="flex flex-col gap-4">
      <h1>{t('common:nav.analysis')}</h1>
      {sessions.length > 0 && <SessionSelect sessions={sessions} chosenId={sessionId} onChoose={chooseSession} />}
      {sessions.length > 0 && areStepsRead && !hasData && <p className="text-soft">{t('analysis.noMeasurements')}</p>}

      <div className="flex flex-wrap items-start gap-2">
        {archived > 0 && (
          <RecordingMenu
            names={Array.from({ length: archived }, (_, i) => getRecordingName(i))}
            chosen={shownRecording}
            onChoose={setRecording}
          />
        )}
        <div className="ml-auto flex flex-wrap gap-2">
          {/* Without a session, or for one that was deleted, a chart would never be seen. */}
          <button type="button" className="btn btn-outline" disabled={!session} onClick={() => setDialog({})}>
            {t('analysis.newChart')}
          </button>
          <button
            type="button"
            aria-pressed={customising}
            className="btn btn-outline"
            onClick={() => setCustomising(!customising)}
          >
            {t(customising ? 'analysis.done' : 'analysis.editOrder')}
          </button>
        </div>
      </div>
      {shownRecording !== null && (
        <p className="text-sm text-warn">
          {getRecordingName(shownRecording)} — {t('analysis.archived')}
        </p>
      )}

      {customising && layout.hidden.length > 0 && (
        <div className="flex flex-wrap gap-2">
          {layout.order
            .filter((id) => layout.hidden.includes(id))
            .map((id) => (
              <button key={id} type="button" className="btn btn-outline" onClick={() => toggleHidden(id)}>
                <IconEyeOff size={16} aria-hidden /> {labelOf(id)}
              </button>
            ))}
        </div>
      )}

      <div className="grid grid-cols-1 gap-4 md:grid-cols-2">
        {present.map((id) => {
          // -1 for a hidden section, which closes its card. As -1 also lies below `drawnCards`,
          // that limit doesn't withhold its content.
          const i = shown.indexOf(id);
          // Neighbours are taken from the visible cards, so one step passes over hidden ones: with
          // chart, muda, takt and muda hidden, takt moves up to the place of chart. The first card
          // has none above and the last none below, and the handler is then left out.
          const above = shown[i - 1];
          const below = shown[i + 1];
          return (
            <Reopenable key={id} open={i >= 0}>
              <SectionCard
                label={labelOf(id)}
                isHalf={layout.widths[id] === 'half'}
                isCollapsed={layout.collapsed.includes(id)}
                onToggleCollapsed={() => toggleCollapsed(id)}
                customise={
                  customising
                    ? {
                        onToggleWidth: () => toggleWidth(id),
                        // The way back is the row of buttons above the grid, which appears while
                        // customising.
                        onHide: () => toggleHidden(id),
                        onMoveUp: above ? () => move(id, above) : undefined,
                        onMoveDown: below ? () => move(id, below) : undefined,
                        isDragged: taken === id,
                        isTarget: under === id,
                        dragging: dragging(id),
                      }
                    : undefined
                }
              >
                {i < drawnCards && renderSectionContent(id)}
              </SectionCard>
            </Reopenable>
          );
        })}
      </div>

      {begun && sessions.length === 0 && shown.length === 0 && (
        <div className="py-12 text-center">
          <p className="font-semibold">{t('analysis.noSessions')}</p>
          <p className="text-soft">{t('analysis.createFirst')}</p>
        </div>
      )}

      {dialog && (
        <ChartDialog
          sessionId={sessionId}
          existing={dialog.existing}
          nextSortOrder={charts.length}
          hasCalculator={calcState !== undefined}
          onClose={() => setDialog(null)}
        />
      )}
    </div>
  );
}
