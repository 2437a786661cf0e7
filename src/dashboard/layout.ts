import { toggled } from '../lib/list';
import { readJson, removeKey, STORAGE_KEYS, type StorageKey, writeJson } from '../lib/storage';
import { type KpiTableKey, kpiTableKeys } from './kpiTableRows';
import {
  defaultWidgetOrder,
  isDynamicWidget,
  maxDynamicWidgets,
  methodWidgetId,
  type NewWidget,
  type WidgetConfig,
} from './widgetTypes';

/**
 * The arrangement of the dashboard. The store is the only copy that counts: every change reads it, changes it and
 * writes it back, so that two windows never undo each other's work.
 */
interface DashboardLayout {
  order: string[];
  hidden: ReadonlySet<string>;
  widgetConfigs: Record<string, WidgetConfig>;
  /** null: every row. */
  kpiSelection: KpiTableKey[] | null;
}

export const dashboardStorageKeys = {
  order: STORAGE_KEYS.dashboardLayout,
  hidden: STORAGE_KEYS.dashboardHidden,
  widgetConfigs: STORAGE_KEYS.dashboardWidgets,
  kpiSelection: STORAGE_KEYS.dashboardKpiSelection,
} as const satisfies Record<keyof DashboardLayout, StorageKey>;

export function loadLayout(): DashboardLayout {
  return { order: loadOrder(), hidden: loadHidden(), widgetConfigs: loadConfigs(), kpiSelection: loadKpiSelection() };
}

function storedList(key: StorageKey): string[] | null {
  const stored = readJson(key);
  return Array.isArray(stored) ? [...new Set(stored.filter((entry) => typeof entry === 'string'))] : null;
}

function loadOrder(): string[] {
  const stored = storedList(dashboardStorageKeys.order);
  return stored && defaultWidgetOrder.every((id) => stored.includes(id)) ? stored : [...defaultWidgetOrder];
}

function loadHidden(): Set<string> {
  return new Set(storedList(dashboardStorageKeys.hidden) ?? []);
}

function loadKpiSelection(): KpiTableKey[] | null {
  const stored = storedList(dashboardStorageKeys.kpiSelection);
  return stored?.filter((key): key is KpiTableKey => (kpiTableKeys as readonly string[]).includes(key)) ?? null;
}

function loadConfigs(): Record<string, WidgetConfig> {
  const stored = readJson(dashboardStorageKeys.widgetConfigs);
  if (typeof stored !== 'object' || stored === null || Array.isArray(stored)) return {};
  return Object.fromEntries(Object.entries(stored).filter(([, config]) => typeof config === 'object' && config !== null));
}

export function changeOrder(change: (order: string[]) => string[]): boolean {
  const order = loadOrder();
  const changed = change(order);
  return changed === order || writeJson(dashboardStorageKeys.order, changed);
}

export function toggleHidden(id: string): boolean {
  const hidden = loadHidden();
  if (!hidden.delete(id)) hidden.add(id);
  return writeJson(dashboardStorageKeys.hidden, [...hidden]);
}

/** Ten widgets at the most, and each method once. */
export function acceptsWidget(widget: NewWidget): boolean {
  const configs = loadConfigs();
  return Object.keys(configs).length < maxDynamicWidgets && !(newWidgetId(widget) in configs);
}

/** The id of the new widget, which stands last; undefined when it was refused or could not be stored. */
export function addWidget(widget: NewWidget): string | undefined {
  if (!acceptsWidget(widget)) return undefined;
  const id = newWidgetId(widget);
  const configs = { ...loadConfigs(), [id]: { ...widget, id, createdAt: Date.now() } };
  // The place first: a place without a widget shows nothing, a widget without a place would count and never be seen.
  return changeOrder((order) => [...order, id]) && writeJson(dashboardStorageKeys.widgetConfigs, configs) ? id : undefined;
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
    writeJson(dashboardStorageKeys.widgetConfigs, others) &&
    changeOrder((order) => order.filter((other) => other !== id)) &&
    (!hidden.delete(id) || writeJson(dashboardStorageKeys.hidden, [...hidden]))
  );
}

/** Changes a widget as it is stored at that moment; one that is gone stays gone. */
export function changeWidget(id: string, change: (config: WidgetConfig) => Partial<WidgetConfig>): boolean {
  const configs = loadConfigs();
  const config = configs[id];
  return !config || writeJson(dashboardStorageKeys.widgetConfigs, { ...configs, [id]: { ...config, ...change(config) } });
}

export function toggleKpiSelection(key: KpiTableKey): boolean {
  const selection = loadKpiSelection() ?? [...kpiTableKeys];
  return writeJson(dashboardStorageKeys.kpiSelection, toggled(selection, key));
}

export function resetLayout(): boolean {
  return Object.values(dashboardStorageKeys).map(removeKey).every(Boolean);
}
