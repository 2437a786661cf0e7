import { readJson, removeKey, STORAGE_KEYS, writeJson } from '../lib/storage';
import { KPI_TABLE_KEYS, type KpiTableKey } from './kpiTableRows';
import {
  FIXED_WIDGETS,
  isDynamicWidget,
  MAX_DYNAMIC_WIDGETS,
  methodWidgetId,
  type NewWidget,
  type WidgetConfig,
} from './widgetTypes';

/**
 * The arrangement of the dashboard. The store is the only copy that counts: every change reads it, changes it and
 * writes it back, so that two windows never undo each other's work.
 */
export interface DashboardLayout {
  order: string[];
  hidden: ReadonlySet<string>;
  widgetConfigs: Record<string, WidgetConfig>;
  /** null: every row. */
  kpiSelection: KpiTableKey[] | null;
}

export function loadLayout(): DashboardLayout {
  return { order: loadOrder(), hidden: loadHidden(), widgetConfigs: loadConfigs(), kpiSelection: loadKpiSelection() };
}

function storedList(
  key: (typeof STORAGE_KEYS)['dashboardLayout' | 'dashboardHidden' | 'dashboardKpiSelection'],
): string[] | null {
  const stored = readJson(key);
  return Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : null;
}

function loadOrder(): string[] {
  const stored = storedList(STORAGE_KEYS.dashboardLayout);
  return stored && FIXED_WIDGETS.every((id) => stored.includes(id)) ? stored : [...FIXED_WIDGETS];
}

function loadHidden(): Set<string> {
  return new Set(storedList(STORAGE_KEYS.dashboardHidden) ?? []);
}

function loadKpiSelection(): KpiTableKey[] | null {
  const stored = storedList(STORAGE_KEYS.dashboardKpiSelection);
  return stored?.filter((key): key is KpiTableKey => (KPI_TABLE_KEYS as readonly string[]).includes(key)) ?? null;
}

function loadConfigs(): Record<string, WidgetConfig> {
  const stored = readJson(STORAGE_KEYS.dashboardWidgets);
  if (typeof stored !== 'object' || stored === null || Array.isArray(stored)) return {};
  return Object.fromEntries(Object.entries(stored).filter(([, config]) => typeof config === 'object' && config !== null));
}

export function saveOrder(order: readonly string[]): boolean {
  return writeJson(STORAGE_KEYS.dashboardLayout, order);
}

export function toggleHidden(id: string): boolean {
  const hidden = loadHidden();
  if (!hidden.delete(id)) hidden.add(id);
  return writeJson(STORAGE_KEYS.dashboardHidden, [...hidden]);
}

/** Ten widgets at the most, and each method once. */
export function acceptsWidget(widget: NewWidget): boolean {
  const configs = loadConfigs();
  return Object.keys(configs).length < MAX_DYNAMIC_WIDGETS && !(newWidgetId(widget) in configs);
}

/** The id of the new widget, which stands last; undefined when it was refused or could not be stored. */
export function addWidget(widget: NewWidget): string | undefined {
  if (!acceptsWidget(widget)) return undefined;
  const id = newWidgetId(widget);
  const added = writeJson(STORAGE_KEYS.dashboardWidgets, { ...loadConfigs(), [id]: { ...widget, id, createdAt: Date.now() } });
  return added && saveOrder([...loadOrder(), id]) ? id : undefined;
}

function newWidgetId(widget: NewWidget): string {
  return widget.type === 'method' && widget.methodId ? methodWidgetId(widget.methodId) : `dyn_${widget.type}_${randomSuffix()}`;
}

function randomSuffix(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(4));
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

export function removeWidget(id: string): boolean {
  if (!isDynamicWidget(id)) return true;
  const { [id]: _, ...others } = loadConfigs();
  const hidden = loadHidden();
  return (
    writeJson(STORAGE_KEYS.dashboardWidgets, others) &&
    saveOrder(loadOrder().filter((other) => other !== id)) &&
    (!hidden.delete(id) || writeJson(STORAGE_KEYS.dashboardHidden, [...hidden]))
  );
}

/** Changes a widget as it is stored at that moment; one that is gone stays gone. */
export function changeWidget(id: string, change: (config: WidgetConfig) => Partial<WidgetConfig>): boolean {
  const configs = loadConfigs();
  const config = configs[id];
  return !config || writeJson(STORAGE_KEYS.dashboardWidgets, { ...configs, [id]: { ...config, ...change(config) } });
}

export function toggleKpiSelection(key: KpiTableKey): boolean {
  const selection = loadKpiSelection() ?? [...KPI_TABLE_KEYS];
  return writeJson(
    STORAGE_KEYS.dashboardKpiSelection,
    selection.includes(key) ? selection.filter((other) => other !== key) : [...selection, key],
  );
}

export function resetLayout(): boolean {
  return [
    STORAGE_KEYS.dashboardLayout,
    STORAGE_KEYS.dashboardHidden,
    STORAGE_KEYS.dashboardWidgets,
    STORAGE_KEYS.dashboardKpiSelection,
  ]
    .map(removeKey)
    .every(Boolean);
}
