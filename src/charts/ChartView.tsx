import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useMudaTags } from '../db/live';
import type { CalcState, ChartConfig, ChartType, ChartXAxis, ChartYMetric, Session, Step } from '../db/types';
import { archivedCount } from '../figures/recordings';
import { BarChartByLayout, LineChartByLayout } from './byLayout';
import { ChartLegend } from './ChartLegend';
import { ChartToolbar } from './ChartToolbar';
import { DonutChart, donutSlices } from './DonutChart';
import { GaugeChart } from './GaugeChart';
import { HeatmapChart } from './HeatmapChart';
import { isStepMetric, metricUnit } from './metrics';
import { yMetricLabels } from './options';
import { PolarAreaChart } from './PolarAreaChart';
import { RadarChart } from './RadarChart';
import { buildChartSeries, buildXLabels, type ChartSeries, cyclesTogether, drawnMetric, pointLabels } from './series';
import { WaterfallChart } from './WaterfallChart';

interface ChartViewProps {
  config: ChartConfig;
  steps: Step[];
  hasCurrentData: boolean;
  /** Takes 0 to n−1 for the archived recordings and n for the current one. */
  getRecordingName: (index: number) => string;
  session?: Session;
  /** The calculator state linked to the session. */
  calcState?: CalcState;
  /** Turns the toolbar on. */
  onAxisChange?: (axis: 'xAxis' | 'yAxis', value: ChartXAxis | ChartYMetric) => void;
  onChartTypeChange?: (chartType: ChartType) => void;
  /** False where the caller names the colours itself. */
  legend?: boolean;
}

/** A chart of a session, with a toolbar where the caller lets the user change it. */
export function ChartView({
  config,
  steps,
  hasCurrentData,
  getRecordingName,
  session,
  calcState,
  onAxisChange,
  onChartTypeChange,
  legend = true,
}: ChartViewProps) {
  const { t } = useTranslation(['common', 'session']);
  const [inverted, setInverted] = useState(false);
  const tagsPerStep = useTagsPerStep(config.yAxis === 'mudaCount' ? steps[0]?.sessionId : undefined);

  const series = buildChartSeries(config, steps, hasCurrentData, getRecordingName, session, calcState, tagsPerStep);
  const hasPoints = series.some((each) => each.points.length > 0);
  // A choice that empties the chart must not take away the control that undoes it.
  const canChange = hasPoints || (steps.length > 0 && (hasCurrentData || archivedCount(steps) > 0));
  const xLabels = isStepMetric(config.yAxis)
    ? buildXLabels(config, steps, hasCurrentData, getRecordingName)
    : pointLabels(series);
  const comparesCycles = config.xAxis === 'cycleIndex' && ['waterfall', 'heatmap'].includes(config.chartType);
  const named =
    comparesCycles && isStepMetric(config.yAxis)
      ? [cyclesTogether(series, t('session:dashboard.cycle'))]
      : series.map((each) =>
          each.label === config.yAxis ? { ...each, label: yMetricLabels(t)[config.yAxis] ?? each.label } : each,
        );

  return (
    <div>
      {onAxisChange && canChange && (
        <ChartToolbar
          config={config}
          inverted={inverted}
          onInvert={() => setInverted(!inverted)}
          onAxisChange={onAxisChange}
          onChartTypeChange={onChartTypeChange}
        />
      )}
      {hasPoints && !isBlank(config.chartType, series, xLabels) ? (
        <>
          <ChartOfType config={{ ...config, yAxis: drawnMetric(config) }} series={named} xLabels={xLabels} inverted={inverted} />
          {legend && needsLegend(config, series) && <ChartLegend entries={named} />}
        </>
      ) : (
        <p className="py-8 text-center text-soft text-sm">{t('misc.noData')}</p>
      )}
    </div>
  );
}

/** Some drawings need more than points: a donut values, a radar three axes. */
function isBlank(chartType: ChartType, series: ChartSeries[], xLabels: string[]): boolean {
  if (chartType === 'donut') return donutSlices(series).length === 0;
  return chartType === 'radar' && xLabels.length < 3;
}

/** Lines and bars carry no names; they need a legend where several of them stand over one label. */
function needsLegend({ chartType, layoutMode }: ChartConfig, series: ChartSeries[]): boolean {
  const isNamed = chartType === 'line' && layoutMode === 'side-by-side';
  if (isNamed || !['line', 'bar', 'stacked-bar'].includes(chartType)) return false;
  const positions = series.flatMap((each) => each.points.map((point) => point.index));
  return new Set(positions).size < positions.length;
}

function useTagsPerStep(sessionId: number | undefined): ReadonlyMap<number, number> {
  const tags = useMudaTags(sessionId);
  return useMemo(() => {
    const counts = new Map<number, number>();
    for (const { stepId } of tags) counts.set(stepId, (counts.get(stepId) ?? 0) + 1);
    return counts;
  }, [tags]);
}

interface ChartOfTypeProps {
  config: ChartConfig;
  series: ChartSeries[];
  xLabels: string[];
  inverted: boolean;
}

function ChartOfType({ config: { chartType, yAxis, layoutMode }, series, xLabels, inverted }: ChartOfTypeProps) {
  switch (chartType) {
    case 'line':
      return <LineChartByLayout series={series} xLabels={xLabels} yAxis={yAxis} layoutMode={layoutMode} />;
    case 'bar':
      return <BarChartByLayout series={series} xLabels={xLabels} yAxis={yAxis} layoutMode={layoutMode} />;
    case 'stacked-bar':
      return <BarChartByLayout series={series} xLabels={xLabels} yAxis={yAxis} layoutMode="stacked" />;
    case 'donut':
      return <DonutChart series={series} />;
    case 'radar':
      return <RadarChart series={series} xLabels={xLabels} inverted={inverted} />;
    case 'polar-area':
      return <PolarAreaChart series={series} xLabels={xLabels} inverted={inverted} />;
    case 'waterfall':
      return <WaterfallChart series={series} xLabels={xLabels} yAxis={yAxis} inverted={inverted} />;
    case 'gauge':
      return <GaugeChart series={series} inverted={inverted} fullScale={metricUnit(yAxis) === '%' ? 100 : undefined} />;
    case 'heatmap':
      return <HeatmapChart series={series} xLabels={xLabels} inverted={inverted} />;
    default:
      return null;
  }
}
