import { IconChartLine, IconLayoutList } from '@tabler/icons-react';
import { useState } from 'react';
import { ChartView } from '../charts/ChartView';
import { UNSAVED_CHART } from '../charts/unsavedChart';
import type { ChartType, Step } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { labelled } from '../i18n/format';

/** Whether a section shows its own drawing or a chart, with the button that switches. */
export function useSectionView(section: 'value' | 'bottleneck' | 'takt') {
  const { t } = useDomainTranslation('session');
  const [showsChart, setShowsChart] = useState(false);
  const label = t(showsChart ? 'analysis.viewSpecialized' : 'analysis.viewChart');
  const Glyph = showsChart ? IconLayoutList : IconChartLine;
  const toggle = (
    <div className="mb-2 flex justify-end">
      <button
        type="button"
        className="btn btn-plain"
        aria-label={labelled(label, t(`analysis.${section}`))}
        onClick={() => setShowsChart(!showsChart)}
      >
        <Glyph size={16} aria-hidden /> {label}
      </button>
    </div>
  );
  return { showsChart, toggle };
}

/** The steps' mean times as a chart. */
export function SectionChart({ chartType, steps }: { chartType: ChartType; steps: Step[] }) {
  return (
    <ChartView
      config={{ ...UNSAVED_CHART, chartType, xAxis: 'stepName' }}
      steps={steps}
      hasCurrentData
      getRecordingName={(index) => `R${index + 1}`}
    />
  );
}
