// @vitest-environment jsdom
import { beforeEach, expect, test } from 'vitest';
import { buildColumns, readVisibleColumns } from './columns';
import { cleanCustomKpiDef, readCoachingDomain, readCustomKpiDefs, writeCustomKpiDefs } from './settings';

// Each test starts from an empty store, so nothing that one test writes can reach the next.
beforeEach(() => localStorage.clear());

/**
 * The translator is replaced by a function that gives back its key, as only the ids count here.
 * The columns are built anew at each call, so a definition written just before is among them.
 */
const columnIds = () => buildColumns(((key: string) => key) as never).map(({ id }) => id);

test('a defined key figure carries the name and unit that reflections store', () => {
  expect(cleanCustomKpiDef({ name: ' <b>Ausbringung ', unit: ' ' })).toEqual({ name: 'Ausbringung', unit: '-' });
  writeCustomKpiDefs([{ name: 'Ausbringung', unit: 'Stk' }]);
  expect(columnIds().at(-1)).toBe('custom:Ausbringung');
});

test.each([
  ['missing', null],
  ['broken', '{'],
  ['no lists', '{"a":1}'],
])('settings that are %s give the defaults', (_, text) => {
  // The row with null sets no key at all, which makes it the case of a first visit.
  for (const key of ['dada-custom-kpi-defs', 'dada-coaching-columns', 'dada-coaching-domain'])
    if (text !== null) localStorage.setItem(key, text);
  expect(readCustomKpiDefs()).toEqual([]);
  expect([...readVisibleColumns()].sort()).toEqual(columnIds().slice(0, 6).sort());
  expect(readCoachingDomain()).toBe('production');
});

test('damaged definitions are left out, and hiding every column is a choice', () => {
  // Null and the entry without a name drop out. " A " is cleaned to "A", a name already taken, so
  // the first entry stays and its missing unit becomes "-".
  localStorage.setItem('dada-custom-kpi-defs', '[null,{"unit":"s"},{"name":"A"},{"name":" A ","unit":"s"}]');
  localStorage.setItem('dada-coaching-columns', '[]');
  expect(readCustomKpiDefs()).toEqual([{ name: 'A', unit: '-' }]);
  expect(readVisibleColumns()).toEqual([]);
});
