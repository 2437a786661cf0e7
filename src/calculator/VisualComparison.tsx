import { IconArrowsExchange } from '@tabler/icons-react';
import { BarChartByLayout, LineChartByLayout } from '../charts/byLayout';
import { ChartLegend } from '../charts/ChartLegend';
import { DonutChart } from '../charts/DonutChart';
import { GaugeChart } from '../charts/GaugeChart';
import { HeatmapChart } from '../charts/HeatmapChart';
import { type IstZielMetric, IstZielRadar } from '../charts/IstZielRadar';
import { PolarAreaChart } from '../charts/PolarAreaChart';
import { WaterfallChart } from '../charts/WaterfallChart';
import { useDomainTranslation } from '../i18n/domain';
import { DropdownSelect } from '../ui/DropdownSelect';
import { IconButton } from '../ui/IconButton';
import { comparisonMetrics, comparisonSeries, isComparable } from './comparisonMetrics';
import { SectionHeading } from './Figures';
import type { Calculator } from './useCalculator';

const CHART_TYPES = [
  { value: 'radar', de: 'Radar', en: 'Radar' },
  { value: 'polar-area', de: 'Polarfläche', en: 'Polar Area' },
  { value: 'bar', de: 'Balken', en: 'Bar' },
  { value: 'line', de: 'Linie', en: 'Line' },
  { value: 'donut', de: 'Donut', en: 'Donut' },
  { value: 'waterfall', de: 'Wasserfall', en: 'Waterfall' },
  { value: 'gauge', de: 'Tacho', en: 'Gauge' },
  { value: 'heatmap', de: 'Heatmap', en: 'Heatmap' },
] as const;

const ALL_METRICS = 'all';
/** A radar needs three metrics. */
const LEAST_SPOKES = 3;

/** What the visual comparison shows; kept while the page is open. */
export interface ComparisonChoice {
  chartType: string;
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
  const { t, i18n } = useDomainTranslation('calculator');
  const language = i18n.language === 'de' ? 'de' : 'en';
  const metrics = comparisonMetrics(calc.state, calc.figures.ist, calc.figures.ziel, t);
  const chartTypes = CHART_TYPES.map((type) => ({ value: type.value, label: type[language] }));
  const metricOptions = [
    { value: ALL_METRICS, label: t('calc.comparison.allMetrics') },
    ...metrics.map(({ label }, index) => ({ value: String(index), label })),
  ];
  const labelOf = (options: { value: string; label: string }[], value: string) =>
    options.find((option) => option.value === value)?.label ?? '';
  const chosen = choice.metric === ALL_METRICS ? metrics : metrics.slice(Number(choice.metric), Number(choice.metric) + 1);
  const shown = chosen.filter(isComparable);
  const tooFew = shown.length < (choice.chartType === 'radar' ? Math.min(chosen.length, LEAST_SPOKES) : 1);

  return (
    <section className="card flex flex-col gap-2 p-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <SectionHeading>{t('calc.sections.visualComparison')}</SectionHeading>
        <div className="flex items-center gap-1">
          <DropdownSelect
            align="right"
            textSize={14}
            label={labelOf(chartTypes, choice.chartType)}
            value={choice.chartType}
            options={chartTypes}
            onChange={(chartType) => onChoice({ ...choice, chartType })}
          />
          <IconButton
            icon={IconArrowsExchange}
            label={language === 'de' ? 'Invertieren' : 'Invert'}
            className={choice.inverted ? 'btn-primary' : 'btn-plain'}
            aria-pressed={choice.inverted}
            onClick={() => onChoice({ ...choice, inverted: !choice.inverted })}
          />
        </div>
      </div>
      <div className="flex justify-center">
        <DropdownSelect
          prefix={t('calc.comparison.metric')}
          textSize={14}
          label={labelOf(metricOptions, choice.metric)}
          value={choice.metric}
          options={metricOptions}
          onChange={(metric) => onChoice({ ...choice, metric })}
        />
      </div>
      {tooFew ? (
        <p className="py-4 text-center text-sm text-soft">{t('calc.savings.enterIstZielHint')}</p>
      ) : (
        <ComparisonChart chartType={choice.chartType} metrics={shown} inverted={choice.inverted} />
      )}
    </section>
  );
}

interface ComparisonChartProps {
  chartType: string;
  metrics: readonly IstZielMetric[];
  inverted: boolean;
}

function ComparisonChart({ chartType, metrics, inverted }: ComparisonChartProps) {
  const chart = { series: comparisonSeries(metrics), xLabels: metrics.map(({ label }) => label), inverted };
  switch (chartType) {
    case 'polar-area':
      return <PolarAreaChart {...chart} />;
    case 'bar':
      return (
        <>
          <BarChartByLayout {...chart} yAxis="avgSec" layoutMode="overlay" />
          <ChartLegend entries={chart.series} />
        </>
      );
    case 'line':
      return (
        <>
          <LineChartByLayout {...chart} yAxis="avgSec" layoutMode="overlay" />
          <ChartLegend entries={chart.series} />
        </>
      );
    case 'donut':
      return <DonutChart series={chart.series} />;
    case 'waterfall':
      return <WaterfallChart {...chart} />;
    case 'gauge':
      return <GaugeChart series={chart.series} inverted={inverted} />;
    case 'heatmap':
      return <HeatmapChart {...chart} />;
    default:
      return <IstZielRadar metrics={metrics} inverted={inverted} />;
  }
}
