import { useCallback, useEffect, useState } from 'react';
import { STORAGE_KEYS, type StorageKey, writeJson } from '../lib/storage';
import { loadSectionLayout, moveSection, reconcileCharts, type SectionId, type SectionLayout, toggled } from './sectionLayout';

const KEYS: Record<keyof SectionLayout, StorageKey> = {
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

  const change = useCallback(<K extends keyof SectionLayout>(part: K, value: SectionLayout[K]) => {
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
    toggleCollapsed: (id: SectionId) => change('collapsed', toggled(layout.collapsed, id)),
    toggleHidden: (id: SectionId) => change('hidden', toggled(layout.hidden, id)),
    toggleWidth: (id: SectionId) => change('widths', { ...layout.widths, [id]: layout.widths[id] === 'half' ? 'full' : 'half' }),
    move: (dragged: SectionId, target: SectionId) => {
      const order = moveSection(layout.order, dragged, target);
      if (order !== layout.order) change('order', order);
    },
  };
}
