import { type ReactNode, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useMudaTags } from '../db/live';
import { archivedCount } from '../db/slots';
import type { CalcState, ChartConfig, ChartLayoutMode, ChartType, ChartXAxis, ChartYMetric, Session, Step } from '../db/types';
import { BarChartByLayout, LineChartByLayout } from './byLayout';
import { ChartLegend } from './ChartLegend';
import { ChartToolbar } from './ChartToolbar';
import { DonutChart, donutSlices } from './DonutChart';
import { GaugeChart } from './GaugeChart';
import { HeatmapChart } from './HeatmapChart';
import { isStepMetric, metricUnit } from './metrics';
import { drawnType, yMetricLabels } from './options';
import { PolarAreaChart } from './PolarAreaChart';
import { RadarChart } from './RadarChart';
import {
  amountsOf,
  buildChartSeries,
  buildXLabels,
  type ChartSeries,
  cyclesTogether,
  drawnMetric,
  pointLabels,
  wholesOf,
} from './series';
import { WaterfallChart } from './WaterfallChart';

interface DrawnChart {
  series: ChartSeries[];
  xLabels: string[];
  yAxis: ChartYMetric;
  layoutMode: ChartLayoutMode;
  inverted: boolean;
}

interface Drawing {
  draw: (chart: DrawnChart) => ReactNode;
  /** What it draws of the series where that is not every value. */
  valuesOf?: typeof amountsOf;
  /** A donut needs more than points: values. */
  isBlank?: (series: ChartSeries[]) => boolean;
  /** Whether it says nowhere which series is which. */
  isNameless?: (layoutMode: ChartLayoutMode) => boolean;
  /** Compares the positions of a series with each other, and so wants the cycles as one. */
  comparesPositions?: boolean;
}

const DRAWINGS: Record<ChartType, Drawing> = {
  line: {
    draw: (chart) => <LineChartByLayout {...chart} />,
    isNameless: (layoutMode) => layoutMode !== 'side-by-side',
    comparesPositions: true,
  },
  bar: { draw: (chart) => <BarChartByLayout {...chart} />, isNameless: () => true },
  'stacked-bar': { draw: (chart) => <BarChartByLayout {...chart} layoutMode="stacked" />, isNameless: () => true },
  donut: {
    draw: (chart) => <DonutChart {...chart} />,
    valuesOf: wholesOf,
    isBlank: (series) => donutSlices(series).length === 0,
  },
  radar: { draw: (chart) => <RadarChart {...chart} />, comparesPositions: true },
  'polar-area': { draw: (chart) => <PolarAreaChart {...chart} />, comparesPositions: true },
  waterfall: { draw: (chart) => <WaterfallChart {...chart} />, valuesOf: amountsOf, comparesPositions: true },
  gauge: { draw: (chart) => <GaugeChart {...chart} fullScale={metricUnit(chart.yAxis) === '%' ? 100 : undefined} /> },
  heatmap: { draw: (chart) => <HeatmapChart {...chart} />, comparesPositions: true },
};

/** What a chart of a session is made from. */
export interface ChartSource {
  steps: Step[];
  hasCurrentData: boolean;
  /** Takes 0 to n−1 for the archived recordings and n for the current one. */
  getRecordingName: (index: number) => string;
  session?: Session;
  /** The calculator state linked to the session. */
  calcState?: CalcState;
}

interface ChartViewProps extends ChartSource {
  config: ChartConfig;
  /** Turns the toolbar on. */
  onAxisChange?: (axis: 'xAxis' | 'yAxis', value: ChartXAxis | ChartYMetric) => void;
  onChartTypeChange?: (chartType: ChartType) => void;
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
  // Stored dashboards may name a chart type that is no longer known; it shows nothing.
  const drawing: Drawing | undefined = DRAWINGS[drawnType(config.chartType, xLabels.length)];
  const showsCycles = config.xAxis === 'cycleIndex' && isStepMetric(config.yAxis);
  const named =
    showsCycles && drawing?.comparesPositions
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
      {hasPoints && !drawing?.isBlank?.(series) ? (
        <>
          {drawing?.draw({
            series: drawing.valuesOf?.(config, named) ?? named,
            xLabels,
            yAxis: drawnMetric(config),
            layoutMode: config.layoutMode,
            inverted,
          })}
          {/* The labels of the axis name the cycles. */}
          {drawing?.isNameless?.(config.layoutMode) && !showsCycles && series.length > 1 && <ChartLegend entries={named} />}
        </>
      ) : (
        <p className="py-8 text-center text-soft text-sm">{t('misc.noData')}</p>
      )}
    </div>
  );
}

function useTagsPerStep(sessionId: number | undefined): ReadonlyMap<number, number> {
  const tags = useMudaTags(sessionId);
  return useMemo(() => {
    const counts = new Map<number, number>();
    for (const { stepId } of tags) counts.set(stepId, (counts.get(stepId) ?? 0) + 1);
    return counts;
  }, [tags]);
}
