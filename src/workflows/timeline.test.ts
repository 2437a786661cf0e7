/*
 * Checks the timeline's totals on the shipped templates, then its edge cases on blocks made by
 * hand. Changing a template's times changes the expected figures here.
 */
import { expect, test } from 'vitest';
import type { FlowBlock } from '../db/types';
import { roundTo } from '../lib/format';
import { formatDurationLong } from './durations';
import { WORKFLOW_TEMPLATES } from './templates';
import { timelineOf } from './timeline';

/**
 * The cast lets a test give only the fields that `timelineOf` reads.
 */
const blocks = (parts: Partial<FlowBlock>[]) => parts as FlowBlock[];

// Production: 120 + 45 + 30 = 195 s of processing in 23 295 s overall, which is 0.8 %. Its setup
// block counts as waiting.
test.each([
  ['production', '3min 15s', '6h 25min', '6h 28min', 0.8],
  ['office', '20min', '3h 5min', '3h 25min', 9.8],
  ['logistics', '13min', '1h', '1h 13min', 17.8],
])('figures of the %s template', (id, processing, waiting, lead, ratio) => {
  const template = WORKFLOW_TEMPLATES.find((candidate) => candidate.id === id);
  const timeline = timelineOf(blocks(template?.blocks ?? []));
  expect([timeline.processingSec, timeline.waitingSec, timeline.leadSec].map(formatDurationLong)).toEqual([
    processing,
    waiting,
    lead,
  ]);
  expect(roundTo(timeline.valueRatioPct, 1)).toBe(ratio);
});

test('a stored cycle time of 0 counts, and blocks without time keep a visible bar', () => {
  const timeline = timelineOf(
    blocks([
      { type: 'process', cycleTimeSec: 0, estimatedTimeSec: 300 },
      { type: 'storage', changeoverTimeSec: 60 },
    ]),
  );
  // The 0 wins over the estimate of 300, and a changeover time is not counted.
  expect(timeline).toMatchObject({ leadSec: 0, valueRatioPct: 0 });
  expect(timeline.rows.map(({ seconds, widthPct }) => [seconds, widthPct])).toEqual([
    [0, 4],
    [0, 4],
  ]);
});
