import { useCallback, useEffect, useMemo, useState } from 'react';
import { useFailureToast } from '../ui/useFailureToast';
import type { KpiTableKey } from './kpiTableRows';
import * as stored from './layout';
import { maxDynamicWidgets, type NewWidget, type WidgetConfig } from './widgetTypes';

/** The dashboard's arrangement, following the store, also when another window changes it. */
export function useDashboardLayout() {
  const reportFailure = useFailureToast();
  const [layout, setLayout] = useState(stored.loadLayout);

  useEffect(() => {
    const refresh = (event: StorageEvent) => {
      if (event.key === null || event.key.startsWith('dada-dashboard-')) setLayout(stored.loadLayout());
    };
    window.addEventListener('storage', refresh);
    return () => window.removeEventListener('storage', refresh);
  }, []);

  /** Shows what the store holds after a change, and says so when it took none. */
  const settle = useCallback(
    (saved: boolean) => {
      if (!saved) reportFailure();
      setLayout(stored.loadLayout());
    },
    [reportFailure],
  );

  const actions = useMemo(
    () => ({
      setOrder: (change: (order: string[]) => string[]) => settle(stored.changeOrder(change)),
      toggleHidden: (id: string) => settle(stored.toggleHidden(id)),
      addWidget: (widget: NewWidget) => {
        if (!stored.acceptsWidget(widget)) return undefined;
        const id = stored.addWidget(widget);
        settle(id !== undefined);
        return id;
      },
      removeWidget: (id: string) => settle(stored.removeWidget(id)),
      updateWidgetConfig: (id: string, patch: Partial<WidgetConfig>) => settle(stored.changeWidget(id, () => patch)),
      changeWidget: (id: string, change: (config: WidgetConfig) => Partial<WidgetConfig>) =>
        settle(stored.changeWidget(id, change)),
      toggleKpiSelection: (key: KpiTableKey) => settle(stored.toggleKpiSelection(key)),
      resetLayout: () => settle(stored.resetLayout()),
    }),
    [settle],
  );

  return { ...layout, ...actions, dynamicCount: Object.keys(layout.widgetConfigs).length, maxDynamic: maxDynamicWidgets };
}
