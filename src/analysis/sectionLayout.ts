import { readJson, STORAGE_KEYS } from '../lib/storage';

/** The cards of the analysis page in their default order. */
export const analysisSectionIds = ['workflow', 'chart', 'comparison', 'muda', 'methods', 'value', 'bottleneck', 'takt'] as const;

/** A fixed id, "chartcfg_" and the id of a saved chart, or whatever else was stored. */
export type AnalysisSectionId = string;

const CHART_PREFIX = 'chartcfg_';
/** Sections that stay away while nothing was recorded. */
const dataSections: readonly AnalysisSectionId[] = ['chart', 'comparison', 'muda', 'value', 'bottleneck', 'takt'];

export const isChartSectionId = (id: AnalysisSectionId) => id.startsWith(CHART_PREFIX);
const chartSectionId = (chartId: number): AnalysisSectionId => `${CHART_PREFIX}${chartId}`;
export const chartIdFromSectionId = (id: AnalysisSectionId) => Number(id.slice(CHART_PREFIX.length));

export interface AnalysisSectionLayout {
  order: AnalysisSectionId[];
  collapsed: AnalysisSectionId[];
  hidden: AnalysisSectionId[];
  widths: Record<AnalysisSectionId, 'full' | 'half'>;
}

export function loadSectionLayout(): AnalysisSectionLayout {
  const widths = readJson(STORAGE_KEYS.analysisSectionWidths);
  return {
    order: mergeOrder(readJson(STORAGE_KEYS.analysisSectionOrder)),
    collapsed: textsOf(readJson(STORAGE_KEYS.analysisSectionsCollapsed)),
    hidden: textsOf(readJson(STORAGE_KEYS.analysisSectionsHidden)),
    widths:
      typeof widths === 'object' && widths !== null && !Array.isArray(widths) ? (widths as AnalysisSectionLayout['widths']) : {},
  };
}

function textsOf(stored: unknown): string[] {
  return Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : [];
}

/** A stored order behind the fixed sections that it lacks. */
export function mergeOrder(stored: unknown): AnalysisSectionId[] {
  const known = [...new Set(textsOf(stored))];
  return [...analysisSectionIds.filter((id) => !known.includes(id)), ...known];
}

/** The order with one card for each of the session's saved charts; the same list when nothing changes. */
export function reconcileCharts(order: AnalysisSectionId[], chartIds: readonly number[]): AnalysisSectionId[] {
  const current = chartIds.map(chartSectionId);
  const kept = order.filter((id) => !isChartSectionId(id) || current.includes(id));
  const added = current.filter((id) => !kept.includes(id));
  if (kept.length === order.length && added.length === 0) return order;
  const place = kept.indexOf('comparison') + 1;
  return [...kept.slice(0, place), ...added, ...kept.slice(place)];
}

/**
 * The cards in their order, hidden ones among them. While it is unknown whether the session has data, only those before the
 * first one that needs some: the others would jump.
 */
export function presentSections(
  order: readonly AnalysisSectionId[],
  session: { chosen: boolean; hasData: boolean | undefined },
): AnalysisSectionId[] {
  const settled = session.hasData === undefined ? order.findIndex((id) => dataSections.includes(id)) : undefined;
  return order.slice(0, settled).filter((id) => {
    if (isChartSectionId(id)) return session.chosen;
    return !dataSections.includes(id) || session.hasData;
  });
}
