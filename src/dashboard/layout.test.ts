// @vitest-environment jsdom
import { beforeEach, expect, test } from 'vitest';
import { readText, writeJson } from '../lib/storage';
import {
  addWidget,
  changeWidget,
  dashboardStorageKeys,
  loadLayout,
  removeWidget,
  resetLayout,
  toggleHidden,
  toggleKpiSelection,
} from './layout';
import { defaultWidgetOrder, type NewWidget } from './widgetTypes';

const table: NewWidget = { type: 'table', template: 'cycleTimes' };

// The layout lives in localStorage, so widgets left by one test would count towards the limit in
// the next.
beforeEach(() => localStorage.clear());

test.each([
  ['nothing', null, [...defaultWidgetOrder]],
  ['null', 'null', [...defaultWidgetOrder]],
  ['broken text', '["header"', [...defaultWidgetOrder]],
  ['an order without a fixed widget', '["header","dyn_table_1"]', [...defaultWidgetOrder]],
  ['a whole order', JSON.stringify(['dyn_table_1', ...defaultWidgetOrder]), ['dyn_table_1', ...defaultWidgetOrder]],
])('the order from %s', (_, stored, expected) => {
  // Here null means that the key is absent; setItem would store it as the text "null", which is a
  // case of its own.
  if (stored !== null) localStorage.setItem(dashboardStorageKeys.order, stored);
  expect(loadLayout().order).toEqual(expected);
});

test.each(['null', '[]', '{"dyn_table_1":null}', 'x'])('damaged widgets %s are none, and adding one works', (stored) => {
  localStorage.setItem(dashboardStorageKeys.widgetConfigs, stored);
  expect(loadLayout().widgetConfigs).toEqual({});
  // Adding has to work on top of the damaged text, not only after it was cleared.
  const id = addWidget(table);
  expect(loadLayout().widgetConfigs[id ?? '']).toMatchObject(table);
});

test('a widget that another window added survives a change made here', () => {
  const id = addWidget({ type: 'method', template: 'method', methodId: '5s', checkedSteps: [] }) ?? '';
  const elsewhere = {
    ...loadLayout().widgetConfigs,
    dyn_chart_1: { id: 'dyn_chart_1', type: 'chart', template: 'bar', createdAt: 1 },
  };
  // Written past the layout functions, as another window would do it. changeWidget must therefore
  // read the storage again before it writes, or dyn_chart_1 would be lost.
  writeJson(dashboardStorageKeys.widgetConfigs, elsewhere);
  changeWidget(id, ({ checkedSteps = [] }) => ({ checkedSteps: [...checkedSteps, 2] }));
  expect(loadLayout().widgetConfigs).toMatchObject({ [id]: { checkedSteps: [2] }, dyn_chart_1: { template: 'bar' } });
});

test('the eleventh widget and a second checklist of one method are refused', () => {
  const method: NewWidget = { type: 'method', template: 'method', methodId: 'tpm', checkedSteps: [1] };
  // The id of a checklist comes from its method, which is how a second one is recognized; tables
  // get a random ending and may repeat.
  expect(addWidget(method)).toBe('dyn_method_tpm');
  expect(addWidget(method)).toBeUndefined();
  // The checklist and nine tables make ten, the most that may be added.
  for (let i = 0; i < 9; i++) expect(addWidget(table)).toMatch(/^dyn_table_[0-9a-f]{8}$/);
  expect(addWidget(table)).toBeUndefined();
  // The ten added ones stand beside the seven fixed widgets.
  expect(loadLayout().order).toHaveLength(17);
  removeWidget('dyn_method_tpm');
  // Removing one frees its place under the limit.
  expect(addWidget(table)).toBeDefined();
});

test('a reset leaves none of its keys behind, and nothing comes back', () => {
  const id = addWidget(table) ?? '';
  toggleHidden(id);
  toggleKpiSelection('oee');
  expect(loadLayout().kpiSelection).toHaveLength(8);
  resetLayout();
  // The widget is gone by now, so this late change must write nothing, or it would bring back a
  // key that the reset removed.
  changeWidget(id, () => ({ columns: [] }));
  expect(Object.values(dashboardStorageKeys).map(readText)).toEqual([null, null, null, null]);
});
