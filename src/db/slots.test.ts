import { expect, test } from 'vitest';
import { archivedSteps, completeCycleCount, measurementOf as lap, withoutOpenCycle, withSlot } from './slots';
import type { MeasurementSlots } from './types';

/** "x" is a lap, "-" an empty slot. */
const slots = (text: string): MeasurementSlots => [...text].map((slot) => (slot === 'x' ? lap(1) : null));
const steps = (...texts: string[]) => texts.map((text) => ({ measurements: slots(text) }));

test.each([
  ['laps end at different cycles', ['xxxxx', 'xxx', 'xxxx'], 3],
  ['an earlier cycle has a gap', ['xxx--', '-xx'], 3],
  ['a step was never timed', ['xxx', '---'], 0],
  ['there are no steps', [], 0],
])('cycles to keep when %s', (_, texts, expected) => {
  expect(completeCycleCount(steps(...texts))).toBe(expected);
});

test.each([
  ['only the laps of the open cycle go', ['xxxx-', 'xxx--'], { cycles: 3, open: [0] }, ['xxx', 'xxx']],
  ['a step timed alone in its place stays', ['xx---', 'xx---', 'x----'], { cycles: 1, open: [0] }, ['x-', 'xx', 'x-']],
  ['nothing was complete', ['x----', '-----'], { cycles: 0, open: [0] }, ['-----', '-----']],
  ['the run was stopped', ['xx---', 'x----'], { cycles: 1 }, ['xx', 'x-']],
  ['no run is known', ['xx---', '-----'], undefined, ['xx', '--']],
])('what is worth archiving when %s', (_, texts, run, kept) => {
  const recorded = steps(...texts).map((step, id) => ({ ...step, id }));
  const written = withoutOpenCycle(recorded, run && { sessionId: 1, key: '', ...run });
  expect(written.map(({ measurements }) => measurements.map((slot) => (slot ? 'x' : '-')).join(''))).toEqual(kept);
});

test('a lap far behind the last slot leaves empty slots before it, never holes', () => {
  expect(withSlot([], 2, lap(7))).toEqual([null, null, lap(7)]);
});

test('recordings archived together stand at the same place, also for a step added later', () => {
  const old = { measurements: slots('xx'), previousRecordings: [slots('x'), slots('xx')] };
  const added = { measurements: slots('xx') };
  const untimed = { measurements: slots('--'), previousRecordings: [slots('x')] };
  const archived = archivedSteps([old, added, untimed]);
  expect(archived.map(({ previousRecordings }) => previousRecordings?.map((recording) => recording.length))).toEqual([
    [1, 2, 2],
    [0, 0, 2],
    [1],
  ]);
  expect(archived.every(({ measurements }) => measurements.length === 2 && measurements.every((slot) => slot === null))).toBe(
    true,
  );
});
