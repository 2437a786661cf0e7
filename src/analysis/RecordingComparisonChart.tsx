import { IconPlus } from '@tabler/icons-react';
import { memo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type ChartSource, ChartView } from '../charts/ChartView';
import { UNSAVED_CHART } from '../charts/unsavedChart';
import { archivedCount } from '../db/slots';
import type { ChartConfig } from '../db/types';
import { labelled } from '../i18n/format';

/** The recordings of a session side by side. */
export const RecordingComparisonChart = memo(function RecordingComparisonChart({
  onAddChart,
  ...source
}: ChartSource & { onAddChart: () => void }) {
  const { t } = useTranslation('recording');
  const [config, setConfig] = useState<ChartConfig>(UNSAVED_CHART);
  const archived = archivedCount(source.steps);
  if (archived + Number(source.hasCurrentData) < 2)
    return <p className="text-sm text-soft">{t('comparisonChart.minRecordings')}</p>;

  return (
    <section aria-label={t('comparisonChart.chartAria')}>
      <div className="mb-2 flex justify-end">
        <button
          type="button"
          className="btn btn-outline"
          aria-label={labelled(t('comparisonChart.new'), t('comparisonChart.newChart'))}
          title={t('comparisonChart.newChart')}
          onClick={onAddChart}
        >
          <IconPlus size={16} aria-hidden /> {t('comparisonChart.new')}
        </button>
      </div>
      <div className="rounded-control border border-line p-3">
        <ChartView
          {...source}
          config={{ ...config, name: t('comparisonChart.chartAria') }}
          getRecordingName={(index) => (index === archived ? t('comparisonChart.current') : source.getRecordingName(index))}
          onAxisChange={(axis, value) => setConfig((current) => ({ ...current, [axis]: value }))}
          onChartTypeChange={(chartType) => setConfig((current) => ({ ...current, chartType }))}
        />
      </div>
    </section>
  );
});
