import { IconArrowsExchange } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { BarChartByLayout, LineChartByLayout } from '../charts/byLayout';
import { ChartLegend } from '../charts/ChartLegend';
import { DonutChart } from '../charts/DonutChart';
import { GaugeChart } from '../charts/GaugeChart';
import type { IstZielMetric } from '../charts/geometry';
import { HeatmapChart } from '../charts/HeatmapChart';
import { IstZielRadar } from '../charts/IstZielRadar';
import { chartTypeOptions, drawnType, optionLabel } from '../charts/options';
import { PolarAreaChart } from '../charts/PolarAreaChart';
import type { ChartSeries } from '../charts/series';
import { WaterfallChart } from '../charts/WaterfallChart';
import type { ChartType } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { entriesOf } from '../lib/records';
import { DropdownSelect } from '../ui/DropdownSelect';
import { IconButton } from '../ui/IconButton';
import { comparisonMetrics, comparisonSeries, isComparable } from './comparisonMetrics';
import { SectionHeading } from './Figures';
import type { Calculator } from './useCalculator';

interface DrawnComparison {
  metrics: readonly IstZielMetric[];
  series: ChartSeries[];
  xLabels: string[];
  inverted: boolean;
}

/** Stacked bars would add IST and ZIEL up. */
type ComparisonType = Exclude<ChartType, 'stacked-bar'>;

/** The chart types in the order in which they are offered. */
const DRAWINGS: Record<ComparisonType, (chart: DrawnComparison) => ReactNode> = {
  radar: (chart) => <IstZielRadar {...chart} />,
  'polar-area': (chart) => <PolarAreaChart {...chart} />,
  bar: (chart) => withLegend(BarChartByLayout, chart),
  line: (chart) => withLegend(LineChartByLayout, chart),
  donut: (chart) => <DonutChart {...chart} />,
  waterfall: (chart) => <WaterfallChart {...chart} />,
  gauge: (chart) => <GaugeChart {...chart} />,
  heatmap: (chart) => <HeatmapChart {...chart} />,
};

/** Lines and bars don't say which of them are which. Their scale has no unit: each metric has its own. */
function withLegend(Chart: typeof BarChartByLayout, { series, xLabels }: DrawnComparison): ReactNode {
  return (
    <>
      <Chart series={series} xLabels={xLabels} layoutMode="overlay" />
      <ChartLegend entries={series} />
    </>
  );
}

const ALL_METRICS = 'all';

/** What the visual comparison shows; kept while the page is open. */
export interface ComparisonChoice {
  chartType: ComparisonType;
  inverted: boolean;
  /** "all" or the position of one metric. */
  metric: string;
}

export const FIRST_COMPARISON: ComparisonChoice = { chartType: 'radar', inverted: false, metric: ALL_METRICS };

interface VisualComparisonProps {
  calc: Calculator;
  choice: ComparisonChoice;
  onChoice: (choice: ComparisonChoice) => void;
}

export function VisualComparison({ calc, choice, onChoice }: VisualComparisonProps) {
  const { t } = useDomainTranslation('calculator');
  const metrics = comparisonMetrics(calc.state, calc.figures.ist, calc.figures.ziel, t);
  const names = chartTypeOptions(t);
  const chartTypes = entriesOf(DRAWINGS).map(([value]) => ({ value, label: optionLabel(names, value) }));
  const metricOptions = [
    { value: ALL_METRICS, label: t('calc.comparison.allMetrics') },
    ...metrics.map(({ label }, index) => ({ value: String(index), label })),
  ];
  const chosen = choice.metric === ALL_METRICS ? metrics : metrics.slice(Number(choice.metric), Number(choice.metric) + 1);
  const shown = chosen.filter(isComparable);

  return (
    <section className="card flex flex-col gap-2 p-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <SectionHeading>{t('calc.sections.visualComparison')}</SectionHeading>
        <div className="flex items-center gap-1">
          <DropdownSelect
            align="right"
            textSize={14}
            label={optionLabel(chartTypes, choice.chartType)}
            value={choice.chartType}
            options={chartTypes}
            onChange={(value) => onChoice({ ...choice, chartType: value as ComparisonType })}
          />
          <IconButton
            icon={IconArrowsExchange}
            label={t('session:analysis.invertAxis')}
            aria-pressed={choice.inverted}
            onClick={() => onChoice({ ...choice, inverted: !choice.inverted })}
          />
        </div>
      </div>
      <div className="flex justify-center">
        <DropdownSelect
          prefix={t('calc.comparison.metric')}
          textSize={14}
          label={optionLabel(metricOptions, choice.metric)}
          value={choice.metric}
          options={metricOptions}
          onChange={(metric) => onChoice({ ...choice, metric })}
        />
      </div>
      {shown.length === 0 ? (
        <p className="py-4 text-center text-sm text-soft">{t('calc.savings.enterIstZielHint')}</p>
      ) : (
        DRAWINGS[drawnType(choice.chartType, shown.length)]({
          metrics: shown,
          series: comparisonSeries(shown),
          xLabels: shown.map(({ label }) => label),
          inverted: choice.inverted,
        })
      )}
    </section>
  );
}
