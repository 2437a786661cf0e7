import { IconPlus } from '@tabler/icons-react';
import { memo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ChartView } from '../charts/ChartView';
import { UNSAVED_CHART } from '../charts/unsavedChart';
import { archivedCount } from '../db/slots';
import type { ChartConfig, Session, Step } from '../db/types';
import { useLinkedCalcState } from './useLinkedCalcState';

interface RecordingComparisonChartProps {
  steps: Step[];
  hasCurrentData: boolean;
  getRecordingName: (index: number) => string;
  session?: Session;
  onAddChart?: () => void;
}

/** The recordings of a session side by side. */
export const RecordingComparisonChart = memo(function RecordingComparisonChart({
  steps,
  hasCurrentData,
  getRecordingName,
  session,
  onAddChart,
}: RecordingComparisonChartProps) {
  const { t } = useTranslation('recording');
  const [config, setConfig] = useState<ChartConfig>(UNSAVED_CHART);
  const calcState = useLinkedCalcState(session?.id);
  const archived = archivedCount(steps);
  if (archived + Number(hasCurrentData) < 2) return <p className="text-sm text-soft">{t('comparisonChart.minRecordings')}</p>;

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
          config={config}
          steps={steps}
          hasCurrentData={hasCurrentData}
          getRecordingName={(index) => (index === archived ? t('comparisonChart.current') : getRecordingName(index))}
          session={session}
          calcState={calcState}
          onAxisChange={(axis, value) => setConfig((current) => ({ ...current, [axis]: value }))}
          onChartTypeChange={(chartType) => setConfig((current) => ({ ...current, chartType }))}
        />
      </div>
    </section>
  );
});
