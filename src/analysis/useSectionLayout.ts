import { useCallback, useEffect, useState } from 'react';
import { moveOnto, toggled } from '../lib/list';
import { STORAGE_KEYS, type StorageKey, writeJson } from '../lib/storage';
import { type AnalysisSectionId, type AnalysisSectionLayout, loadSectionLayout, reconcileCharts } from './sectionLayout';

const KEYS: Record<keyof AnalysisSectionLayout, StorageKey> = {
  order: STORAGE_KEYS.analysisSectionOrder,
  collapsed: STORAGE_KEYS.analysisSectionsCollapsed,
  hidden: STORAGE_KEYS.analysisSectionsHidden,
  widths: STORAGE_KEYS.analysisSectionWidths,
};

/**
 * The arrangement of the cards, stored part by part with every change. `chartIds` are the saved charts of the chosen
 * session, undefined until they are known: an order must not lose their cards while they load.
 */
export function useSectionLayout(chartIds: readonly number[] | undefined) {
  const [layout, setLayout] = useState(loadSectionLayout);

  const change = useCallback(<K extends keyof AnalysisSectionLayout>(part: K, value: AnalysisSectionLayout[K]) => {
    setLayout((current) => ({ ...current, [part]: value }));
    writeJson(KEYS[part], value);
  }, []);

  useEffect(() => {
    if (!chartIds) return;
    const order = reconcileCharts(layout.order, chartIds);
    if (order !== layout.order) change('order', order);
  }, [chartIds, layout.order, change]);

  return {
    layout,
    toggleCollapsed: (id: AnalysisSectionId) => change('collapsed', toggled(layout.collapsed, id)),
    toggleHidden: (id: AnalysisSectionId) => change('hidden', toggled(layout.hidden, id)),
    toggleWidth: (id: AnalysisSectionId) =>
      change('widths', { ...layout.widths, [id]: layout.widths[id] === 'half' ? 'full' : 'half' }),
    move: (dragged: AnalysisSectionId, target: AnalysisSectionId) => {
      const order = moveOnto(layout.order, dragged, target);
      if (order !== layout.order) change('order', order);
    },
  };
}
