import { IconArrowsExchange } from '@tabler/icons-react';
import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import type { ChartConfig, ChartType, ChartXAxis, ChartYMetric } from '../db/types';
import { labelled } from '../i18n/format';
import { DropdownSelect } from '../ui/DropdownSelect';
import { chartTypeOptions, optionLabel, xAxisOptions, yAxisOptionGroupsFor, yMetricLabels } from './options';

interface ChartToolbarProps {
  config: ChartConfig;
  inverted: boolean;
  onInvert: () => void;
  onAxisChange: (axis: 'xAxis' | 'yAxis', value: ChartXAxis | ChartYMetric) => void;
  onChartTypeChange?: (chartType: ChartType) => void;
}

/** What a chart shows, to be changed above it. */
export function ChartToolbar({ config, inverted, onInvert, onAxisChange, onChartTypeChange }: ChartToolbarProps) {
  const { t } = useTranslation(['common', 'session']);
  const id = useId();
  const types = chartTypeOptions(t);
  const axes = xAxisOptions(t);
  return (
    <div className="flex items-center justify-between [reading-flow:flex-visual] max-sm:flex-wrap">
      <span id={id} hidden>
        {config.name}
      </span>
      <DropdownSelect
        labelledBy={id}
        textSize={12}
        prefix="Y"
        label={yMetricLabels(t)[config.yAxis] ?? config.yAxis}
        value={config.yAxis}
        groups={yAxisOptionGroupsFor(config.chartType, t)}
        onChange={(value) => onAxisChange('yAxis', value as ChartYMetric)}
      />
      <div className="flex flex-none items-center max-sm:order-last max-sm:w-full max-sm:justify-between">
        {onChartTypeChange && (
          <DropdownSelect
            labelledBy={id}
            textSize={12}
            label={optionLabel(types, config.chartType)}
            value={config.chartType}
            options={types}
            onChange={(value) => onChartTypeChange(value as ChartType)}
          />
        )}
        <button
          type="button"
          className="btn btn-icon btn-plain"
          title={t('session:analysis.invertAxis')}
          aria-label={labelled(t('session:analysis.invertAxis'), config.name)}
          aria-pressed={inverted}
          onClick={onInvert}
        >
          <IconArrowsExchange size={14} aria-hidden />
        </button>
      </div>
      <DropdownSelect
        labelledBy={id}
        textSize={12}
        prefix="X"
        align="right"
        label={optionLabel(axes, config.xAxis)}
        value={config.xAxis}
        options={axes}
        onChange={(value) => onAxisChange('xAxis', value as ChartXAxis)}
      />
    </div>
  );
}
