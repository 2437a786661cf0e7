import { IconChevronDown, IconEyeOff, IconPencil } from '@tabler/icons-react';
import { type ReactNode, useId, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ChartDialog } from '../charts/ChartDialog';
import { ChartView } from '../charts/ChartView';
import { readChartConfigs, updateChartConfig } from '../charts/saved';
import { useDbQuery, useSession, useSessions, useSteps } from '../db/live';
import type { ChartConfig, Session } from '../db/types';
import { readCalcState } from '../figures/calcState';
import { archivedCount, hasCurrentRecording, stepsOfArchived } from '../figures/recordings';
import { readText, STORAGE_KEYS, writeText } from '../lib/storage';
import { Spinner } from '../ui/Spinner';
import { useToast } from '../ui/toasts';
import { WorkflowPanel } from '../workflows/WorkflowPanel';
import { BottleneckSection } from './BottleneckSection';
import { MethodCatalogSection } from './MethodCatalogSection';
import { MudaSection } from './MudaSection';
import { RecordingComparisonChart } from './RecordingComparisonChart';
import { SectionCard } from './SectionCard';
import { chartIdFromSectionId, isChartSectionId, SECTION_IDS, type SectionId, visibleSections } from './sectionLayout';
import { TaktSection } from './TaktSection';
import { TimeChart } from './TimeChart';
import { useSectionLayout } from './useSectionLayout';
import { ValueAddSection } from './ValueAddSection';

export function AnalysisPage() {
  const { t } = useTranslation(['session', 'common']);
  const { toast } = useToast();
  const sessions = useSessions();
  const [pickedId, setPickedId] = useState(() => Number(readText(STORAGE_KEYS.analysisSessionId)) || undefined);
  const sessionId = pickedId ?? sessions[0]?.id;
  const session = useSession(sessionId);
  const steps = useSteps(sessionId);
  const charts = useDbQuery(async () => (sessionId ? readChartConfigs(sessionId) : undefined), [sessionId]);
  const [recording, setRecording] = useState<number | null>(null);
  const [customising, setCustomising] = useState(false);
  const [dragged, setDragged] = useState<SectionId | null>(null);
  const [target, setTarget] = useState<SectionId | null>(null);
  const [dialog, setDialog] = useState<{ existing?: ChartConfig } | null>(null);

  const chartIds = useMemo(() => charts?.map(({ id }) => id), [charts]);
  const { layout, toggleCollapsed, toggleHidden, toggleWidth, move } = useSectionLayout(chartIds);
  const [chartSaves, setChartSaves] = useState(0);
  const calcState = useMemo(() => {
    const state = readCalcState();
    return sessionId && state?.linkedSessionId === sessionId ? state : undefined;
  }, [sessionId]);

  const archived = archivedCount(steps);
  const hasCurrentData = hasCurrentRecording(steps);
  const hasData = hasCurrentData || archived > 0;
  const shownRecording = recording !== null && recording < archived ? recording : null;
  /** The steps with the chosen recording as their only one. */
  const recordingSteps = useMemo(
    () =>
      shownRecording === null
        ? steps
        : stepsOfArchived(steps, shownRecording).map((step) => ({ ...step, previousRecordings: [] })),
    [steps, shownRecording],
  );
  const getRecordingName = (index: number) => session?.recordingNames?.[index] || t('analysis.recording', { index: index + 1 });

  /** Quick changes follow each other; none is dropped while another is being stored. */
  const changeChart = async (id: number, changes: Partial<ChartConfig>) => {
    setChartSaves((running) => running + 1);
    try {
      await updateChartConfig(id, changes);
    } catch {
      toast(t('common:misc.error'), 'error');
    } finally {
      setChartSaves((running) => running - 1);
    }
  };

  const chooseSession = (id: number) => {
    setPickedId(id);
    setRecording(null);
    writeText(STORAGE_KEYS.analysisSessionId, String(id));
  };

  const chartOf = (id: SectionId) => charts?.find((chart) => chart.id === chartIdFromSectionId(id));
  const labelOf = (id: SectionId): string => {
    if (isChartSectionId(id)) return chartOf(id)?.name ?? t('analysis.comparison');
    return (SECTION_IDS as readonly string[]).includes(id) ? t(`analysis.${id}`) : id;
  };

  const renderSavedChart = (chart: ChartConfig) => (
    <>
      <div className="mb-2 flex items-center gap-2">
        <button type="button" className="btn btn-plain" onClick={() => setDialog({ existing: chart })}>
          <IconPencil size={16} aria-hidden /> {chart.name}
        </button>
        {chartSaves > 0 && <Spinner size="sm" />}
      </div>
      <ChartView
        config={chart}
        steps={steps}
        hasCurrentData={hasCurrentData}
        getRecordingName={getRecordingName}
        session={session}
        calcState={calcState}
        onAxisChange={(axis, value) => changeChart(chart.id, { [axis]: value })}
        onChartTypeChange={(chartType) => changeChart(chart.id, { chartType })}
      />
    </>
  );

  const renderSectionContent = (id: SectionId): ReactNode => {
    if (isChartSectionId(id)) {
      const chart = chartOf(id);
      return chart && renderSavedChart(chart);
    }
    switch (id) {
      case 'workflow':
        return <WorkflowPanel />;
      case 'methods':
        return <MethodCatalogSection />;
      case 'chart':
        return <TimeChart steps={recordingSteps} />;
      case 'comparison':
        return (
          <RecordingComparisonChart
            steps={steps}
            hasCurrentData={hasCurrentData}
            getRecordingName={getRecordingName}
            session={session}
            onAddChart={() => setDialog({})}
          />
        );
      case 'muda':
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

  const shown = visibleSections(layout, { chosen: sessionId !== undefined, hasData: sessions.length > 0 && hasData });
  const endDrag = () => {
    setDragged(null);
    setTarget(null);
  };

  return (
    <div className="flex flex-col gap-4">
      {sessions.length > 0 && <SessionSelect sessions={sessions} chosenId={sessionId} onChoose={chooseSession} />}
      {sessions.length > 0 && sessionId && !hasData && <p className="text-soft">{t('analysis.noMeasurements')}</p>}

      <div className="flex flex-wrap items-start gap-2">
        {archived > 0 && (
          <RecordingMenu
            names={Array.from({ length: archived }, (_, i) => getRecordingName(i))}
            chosen={shownRecording}
            onChoose={setRecording}
          />
        )}
        <div className="ml-auto flex flex-wrap gap-2">
          <button type="button" className="btn btn-outline" onClick={() => setDialog({})}>
            {t('analysis.newChart')}
          </button>
          <button
            type="button"
            aria-pressed={customising}
            className={`btn ${customising ? 'btn-primary' : 'btn-outline'}`}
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
        {shown.map((id, i) => {
          const above = shown[i - 1];
          const below = shown[i + 1];
          return (
            <SectionCard
              key={id}
              label={labelOf(id)}
              isHalf={layout.widths[id] === 'half'}
              isCollapsed={layout.collapsed.includes(id)}
              onToggleCollapsed={() => toggleCollapsed(id)}
              customise={
                customising
                  ? {
                      onToggleWidth: () => toggleWidth(id),
                      onHide: () => toggleHidden(id),
                      onMoveUp: above ? () => move(id, above) : undefined,
                      onMoveDown: below ? () => move(id, below) : undefined,
                      isDragged: dragged === id,
                      isTarget: target === id && dragged !== null,
                      onDragStart: () => setDragged(id),
                      onDragOver: () => setTarget(id),
                      onDrop: () => {
                        if (dragged) move(dragged, id);
                        endDrag();
                      },
                      onDragEnd: endDrag,
                    }
                  : undefined
              }
            >
              {renderSectionContent(id)}
            </SectionCard>
          );
        })}
      </div>

      {sessions.length === 0 && shown.length === 0 && (
        <div className="py-12 text-center">
          <p className="font-semibold">{t('analysis.noSessions')}</p>
          <p className="text-soft">{t('analysis.createFirst')}</p>
        </div>
      )}

      {dialog && (
        <ChartDialog
          sessionId={sessionId}
          existing={dialog.existing}
          nextSortOrder={charts?.length ?? 0}
          hasCalculator={calcState !== undefined}
          onClose={() => setDialog(null)}
        />
      )}
    </div>
  );
}

function SessionSelect({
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
            {session.prozess || t('card.noName')} — {session.mitarbeiter || '?'} ({germanDate(session.createdAt)})
          </option>
        ))}
      </select>
    </div>
  );
}

function germanDate(ms: number): string {
  const date = new Date(ms);
  return `${date.getDate()}.${date.getMonth() + 1}.${date.getFullYear()}`;
}

interface RecordingMenuProps {
  names: string[];
  /** null: the current recording. */
  chosen: number | null;
  onChoose: (index: number | null) => void;
}

function RecordingMenu({ names, chosen, onChoose }: RecordingMenuProps) {
  const { t } = useTranslation('session');
  const [open, setOpen] = useState(false);
  const current = t('analysis.currentRecording');
  return (
    <div className="relative">
      <button
        type="button"
        aria-expanded={open}
        className={`btn btn-outline ${chosen === null ? '' : 'text-warn'}`}
        onClick={() => setOpen(!open)}
      >
        {chosen === null ? current : names[chosen]}
        <IconChevronDown size={16} aria-hidden className={`transition-transform ${open ? 'rotate-180' : ''}`} />
      </button>
      {open && (
        <ul className="card absolute top-full left-0 z-20 mt-1 max-h-80 w-64 overflow-y-auto p-1">
          {[...names, current].map((name, i) => {
            const index = i < names.length ? i : null;
            return (
              <li key={index ?? 'current'}>
                <button
                  type="button"
                  aria-pressed={index === chosen}
                  className={`btn w-full justify-start ${index === chosen ? 'btn-primary' : 'btn-plain'}`}
                  onClick={() => {
                    onChoose(index);
                    setOpen(false);
                  }}
                >
                  {name}
                </button>
              </li>
            );
          })}
        </ul>
      )}
    </div>
  );
}
