import { IconPencil } from '@tabler/icons-react';
import { memo, useState } from 'react';
import { type ChartSource, ChartView } from '../charts/ChartView';
import { updateChartConfig } from '../charts/saved';
import type { ChartConfig } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { labelled } from '../i18n/format';
import { Spinner } from '../ui/Spinner';
import { useFailureToast } from '../ui/useFailureToast';

interface SavedChartProps extends ChartSource {
  chart: ChartConfig;
  onEdit: (dialog: { existing: ChartConfig }) => void;
}

/** A chart whose axes and type are stored as they are chosen. */
export const SavedChart = memo(function SavedChart({ chart, onEdit, ...source }: SavedChartProps) {
  const { t } = useDomainTranslation('session');
  const reportFailure = useFailureToast();
  const [saves, setSaves] = useState(0);

  /** Quick changes follow each other; none is dropped while another is being stored. */
  const change = async (changes: Partial<ChartConfig>) => {
    setSaves((running) => running + 1);
    try {
      await updateChartConfig(chart.id, changes);
    } catch {
      reportFailure();
    } finally {
      setSaves((running) => running - 1);
    }
  };

  return (
    <>
      <div className="mb-2 flex items-center gap-2">
        <button
          type="button"
          className="btn btn-plain min-w-0"
          aria-label={labelled(t('analysis.chartDialog.editTitle'), chart.name)}
          onClick={() => onEdit({ existing: chart })}
        >
          <IconPencil size={16} aria-hidden className="flex-none" />
          <span className="min-w-0 break-words">{chart.name}</span>
        </button>
        {saves > 0 && <Spinner size="sm" />}
      </div>
      <ChartView
        {...source}
        config={chart}
        onAxisChange={(axis, value) => change({ [axis]: value })}
        onChartTypeChange={(chartType) => change({ chartType })}
      />
    </>
  );
});
