import { moveItem } from '../lib/list';
import { readJson, STORAGE_KEYS } from '../lib/storage';

/** The cards of the analysis page in their default order. */
export const SECTION_IDS = ['workflow', 'chart', 'comparison', 'muda', 'methods', 'value', 'bottleneck', 'takt'] as const;
export type FixedSectionId = (typeof SECTION_IDS)[number];

/** A fixed id, "chartcfg_" and the id of a saved chart, or whatever else was stored. */
export type SectionId = string;

const CHART_PREFIX = 'chartcfg_';
/** Sections that stay away while nothing was recorded. */
const DATA_SECTIONS: readonly SectionId[] = ['chart', 'comparison', 'muda', 'value', 'bottleneck', 'takt'];

export const isChartSectionId = (id: SectionId) => id.startsWith(CHART_PREFIX);
export const chartSectionId = (chartId: number): SectionId => `${CHART_PREFIX}${chartId}`;
export const chartIdFromSectionId = (id: SectionId) => Number(id.slice(CHART_PREFIX.length));

export interface SectionLayout {
  order: SectionId[];
  collapsed: SectionId[];
  hidden: SectionId[];
  widths: Record<SectionId, 'full' | 'half'>;
}

export function loadSectionLayout(): SectionLayout {
  const widths = readJson(STORAGE_KEYS.analysisSectionWidths);
  return {
    order: mergeOrder(readJson(STORAGE_KEYS.analysisSectionOrder)),
    collapsed: textsOf(readJson(STORAGE_KEYS.analysisSectionsCollapsed)),
    hidden: textsOf(readJson(STORAGE_KEYS.analysisSectionsHidden)),
    widths: typeof widths === 'object' && widths !== null && !Array.isArray(widths) ? (widths as SectionLayout['widths']) : {},
  };
}

function textsOf(stored: unknown): string[] {
  return Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : [];
}

/** A stored order behind the fixed sections that it lacks. */
export function mergeOrder(stored: unknown): SectionId[] {
  const known = [...new Set(textsOf(stored))];
  return [...SECTION_IDS.filter((id) => !known.includes(id)), ...known];
}

/** The order with one card for each of the session's saved charts; the same list when nothing changes. */
export function reconcileCharts(order: SectionId[], chartIds: readonly number[]): SectionId[] {
  const current = chartIds.map(chartSectionId);
  const kept = order.filter((id) => !isChartSectionId(id) || current.includes(id));
  const added = current.filter((id) => !kept.includes(id));
  if (kept.length === order.length && added.length === 0) return order;
  const place = kept.indexOf('comparison') + 1;
  return [...kept.slice(0, place), ...added, ...kept.slice(place)];
}

/** The dragged card takes the place of its target among all cards, hidden ones included. */
export function moveSection(order: SectionId[], dragged: SectionId, target: SectionId): SectionId[] {
  const from = order.indexOf(dragged);
  const to = order.indexOf(target);
  return from < 0 || to < 0 || from === to ? order : moveItem(order, from, to);
}

export function toggled(ids: readonly SectionId[], id: SectionId): SectionId[] {
  return ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];
}

export function visibleSections(layout: SectionLayout, session: { chosen: boolean; hasData: boolean }): SectionId[] {
  return layout.order.filter((id) => {
    if (layout.hidden.includes(id)) return false;
    if (isChartSectionId(id)) return session.chosen;
    return !DATA_SECTIONS.includes(id) || session.hasData;
  });
}
