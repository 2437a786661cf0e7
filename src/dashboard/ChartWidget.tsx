/*
 * Shows the chart of an added widget in a frame that is titled after the chart type. It keeps no
 * state: a changed axis or type goes to the caller as a partial change and shows once a new config
 * comes back.
 */
import { ChartView } from '../charts/ChartView';
import { chartTypeTitle } from '../charts/options';
import { UNSAVED_CHART } from '../charts/unsavedChart';
import type { CalcState, Step } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { shownSteps } from '../recorder/stepNames';
import { WidgetFrame } from './WidgetFrame';
import type { WidgetChartConfig, WidgetConfig } from './widgetTypes';

interface ChartWidgetProps {
  config: WidgetConfig;
  steps: Step[];
  hasCurrentData: boolean;
  calcState?: CalcState;
  onUpdateChartConfig: (change: Partial<WidgetChartConfig>) => void;
}

/**
 * Also the base onto which DynamicWidget merges the first change of a widget without chart
 * settings, so what is shown and what is saved start out alike.
 */
export const DEFAULT_CHART: WidgetChartConfig = { chartType: 'bar', xAxis: 'stepNr', yAxis: 'avgSec' };

export function ChartWidget({ config, steps, hasCurrentData, calcState, onUpdateChartConfig }: ChartWidgetProps) {
  const { t, i18n } = useDomainTranslation('session');
  const chart = config.chartConfig ?? DEFAULT_CHART;
  const name = chartTypeTitle(chart.chartType, i18n.language, t);
  // In the config the later entries win: the widget's settings over the general ones, and the
  // title over both.
  return (
    <WidgetFrame title={name}>
      <ChartView
        config={{ ...UNSAVED_CHART, ...chart, name }}
        steps={shownSteps(steps, t)}
        hasCurrentData={hasCurrentData}
        getRecordingName={(i) => `${t('dashboard.cycle')} ${i + 1}`}
        calcState={calcState}
        onAxisChange={(axis, value) => onUpdateChartConfig({ [axis]: value })}
        onChartTypeChange={(chartType) => onUpdateChartConfig({ chartType })}
      />
    </WidgetFrame>
  );
}
