import { IconPlus } from '@tabler/icons-react';
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ChartView } from '../charts/ChartView';
import { paletteColor } from '../charts/palette';
import type { ChartConfig, Session, Step } from '../db/types';
import { readCalcState } from '../figures/calcState';
import { archivedCount } from '../figures/recordings';
import { Legend } from './Legend';
import { UNSAVED_CHART } from './unsavedChart';

interface RecordingComparisonChartProps {
  steps: Step[];
  hasCurrentData: boolean;
  getRecordingName: (index: number) => string;
  session?: Session;
  onAddChart?: () => void;
}

/** The recordings of a session side by side. */
export function RecordingComparisonChart({
  steps,
  hasCurrentData,
  getRecordingName,
  session,
  onAddChart,
}: RecordingComparisonChartProps) {
  const { t } = useTranslation('recording');
  const [config, setConfig] = useState<ChartConfig>(UNSAVED_CHART);
  const calcState = useMemo(() => {
    const state = readCalcState();
    return session && state?.linkedSessionId === session.id ? state : undefined;
  }, [session]);
  const archived = archivedCount(steps);
  if (archived + Number(hasCurrentData) < 2) return <p className="text-sm text-soft">{t('comparisonChart.minRecordings')}</p>;

  const names = Array.from({ length: archived }, (_, i) => getRecordingName(i));
  if (hasCurrentData) names.push(t('comparisonChart.current'));
  return (
    <section aria-label={t('comparisonChart.chartAria')}>
      {onAddChart && (
        <div className="mb-2 flex justify-end">
          <button type="button" className="btn btn-outline" title={t('comparisonChart.newChart')} onClick={onAddChart}>
            <IconPlus size={16} aria-hidden /> {t('comparisonChart.new')}
          </button>
        </div>
      )}
      <div className="rounded-control border border-line p-3">
        <ChartView
          legend={false}
          config={config}
          steps={steps}
          hasCurrentData={hasCurrentData}
          getRecordingName={getRecordingName}
          session={session}
          calcState={calcState}
          onAxisChange={(axis, value) => setConfig((current) => ({ ...current, [axis]: value }))}
          onChartTypeChange={(chartType) => setConfig((current) => ({ ...current, chartType }))}
        />
        <Legend entries={names.map((label, i) => ({ label, color: paletteColor(i) }))} />
      </div>
    </section>
  );
}
