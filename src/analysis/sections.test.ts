import { expect, test } from 'vitest';
import type { MudaTag, Step } from '../db/types';
import { step as anyStep, slots } from '../figures/testSteps';
import { moveOnto } from '../lib/list';
import { findBottleneck, summarizeWaste, tallyValue, timeBars, timedSteps } from './sectionFigures';
import { analysisSectionIds, mergeOrder, presentSections, reconcileCharts } from './sectionLayout';

const step = (id: number, seconds: number[], valueCategory?: Step['valueCategory']): Step => ({
  ...anyStep(id, slots(null, ...seconds)),
  valueCategory,
});

test.each([
  [
    ['takt', 'chart'],
    ['workflow', 'comparison', 'muda', 'methods', 'value', 'bottleneck', 'takt', 'chart'],
  ],
  [null, [...analysisSectionIds]],
  [
    [1, null, 'muda'],
    ['workflow', 'chart', 'comparison', 'methods', 'value', 'bottleneck', 'takt', 'muda'],
  ],
])('the stored order %j', (stored, expected) => expect(mergeOrder(stored)).toEqual(expected));

test('cards of saved charts stand behind the comparison, keep their places and go with their charts', () => {
  const order = reconcileCharts([...analysisSectionIds], [4, 5]);
  expect(order.slice(2, 6)).toEqual(['comparison', 'chartcfg_4', 'chartcfg_5', 'muda']);
  const moved = moveOnto(order, 'chartcfg_4', 'takt');
  expect(reconcileCharts(moved, [4, 5])).toBe(moved);
  expect(reconcileCharts(moved, [5, 6]).slice(2, 5)).toEqual(['comparison', 'chartcfg_6', 'chartcfg_5']);
  expect(reconcileCharts(order, [])).toEqual([...analysisSectionIds]);
});

test.each([
  [undefined, ['workflow']],
  [false, ['workflow', 'methods']],
  [true, [...analysisSectionIds]],
])('the cards that stand when the session has data: %s', (hasData, expected) => {
  expect(presentSections(analysisSectionIds, { chosen: true, hasData })).toEqual(expected);
});

test('time bars are drawn against the longest mean', () => {
  const bars = timeBars([step(1, [10]), step(2, [15, 25]), step(3, [])]);
  expect(bars.map(({ avgPct, minPct, maxPct, overflows }) => [avgPct, minPct, maxPct, overflows])).toEqual([
    [50, 50, 50, false],
    [100, 75, 100, true],
  ]);
});

test('the first of equally slow steps is the bottleneck', () => {
  expect(findBottleneck(timedSteps([step(1, [10]), step(2, [20]), step(3, [20])]))?.step.id).toBe(2);
});

test('time divides among the classes, with the unclassified rest', () => {
  const tally = tallyValue([step(1, [30], 'value'), step(2, [10], 'necessary'), step(3, [20])]);
  expect(tally).toMatchObject({ classifiedCount: 2, totalMs: 60_000, valueRatio: 0.5 });
  expect(tally.groups.map(({ sharePct }) => Math.round(sharePct))).toEqual([50, 17, 0, 33]);
});

test('tags of deleted steps no longer count as waste', () => {
  const tag = (id: number, stepId: number, type: MudaTag['type']): MudaTag => ({ id, sessionId: 1, stepId, type, note: '' });
  const tags = [tag(1, 1, 'waiting'), tag(2, 1, 'transport'), tag(3, 2, 'waiting'), tag(4, 99, 'defects')];
  expect(summarizeWaste(tags, [step(1, []), step(2, []), step(3, [])])).toEqual({
    counts: [
      { type: 'waiting', count: 2 },
      { type: 'transport', count: 1 },
    ],
    affectedSteps: 2,
    sharePct: 67,
  });
});
