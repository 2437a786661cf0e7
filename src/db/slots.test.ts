/*
 * Checks the pure functions that cut, fill and archive the slots of steps, without a database.
 * Slots are written as short texts, one character for each cycle, so that expected and actual
 * recordings can be compared at a glance.
 */
import { expect, test } from 'vitest';
import { archivedSteps, measurementOf as lap, slotForSingleLap, withoutBrokenCycle, withSlot } from './slots';
import type { MeasurementSlots, Step } from './types';

/** "x" is a lap, "-" an empty slot. */
const slots = (text: string): MeasurementSlots => [...text].map((slot) => (slot === 'x' ? lap(1) : null));
const steps = (...texts: string[]) => texts.map((text) => ({ measurements: slots(text) }));

// Each row gives the steps, the run and what is left. Cycles count from 0: in the first row cycle
// 3 lacks the lap of step 1, so it is cut from both steps and three laps stay. Empty slots behind
// the last lap go in every row, and all steps keep the same length.
test.each([
  ['a step that was to come lacks its lap', ['xxxx-', 'xxx--'], { cycle: 3, toCome: [1] }, ['xxx', 'xxx']],
  ['all that was to come was timed alone', ['xx---', 'xx---'], { cycle: 1, toCome: [1] }, ['xx', 'xx']],
  ['the step that lacks its lap came later', ['xx---', 'xx---', '-----'], { cycle: 1, toCome: [] }, ['xx', 'xx', '--']],
  ['what was to come was deleted', ['x----'], { cycle: 0, toCome: [7, 8] }, ['x']],
  ['nothing was complete', ['x----', '-----'], { cycle: 0, toCome: [1] }, ['', '']],
  ['the run is over', ['xx---', 'x----'], { cycle: 1 }, ['xx', 'x-']],
  ['no run is known', ['xx---', '-----'], undefined, ['xx', '--']],
])('what stays when %s', (_, texts, run, kept) => {
  // The index serves as id, so a 1 in toCome means the second step, while 7 and 8 match none.
  const recorded = steps(...texts).map((step, id) => ({ ...step, id }) as Step);
  const written = withoutBrokenCycle(recorded, run);
  expect(written.map(({ measurements }) => measurements.map((slot) => (slot ? 'x' : '-')).join(''))).toEqual(kept);
});

test('a lap far behind the last slot leaves empty slots before it, never holes', () => {
  expect(withSlot([], 2, lap(7))).toEqual([null, null, lap(7)]);
});

test('a single lap fills the first gap, else replaces the selected cycle', () => {
  // Slot 1 is the gap and wins over the selected cycle 0.
  expect(slotForSingleLap(slots('x-x'), 0)).toBe(1);
  expect(slotForSingleLap(slots('xx'), 1)).toBe(1);
});

test('recordings archived together stand at the same place, also for a step added later', () => {
  const old = { measurements: slots('xx'), previousRecordings: [slots('x'), slots('xx')] };
  const added = { measurements: slots('xx') };
  const untimed = { measurements: slots('--'), previousRecordings: [slots('x')] };
  // The first step has two archived recordings, so the added one gets two empty ones in front and
  // both new recordings stand at index 2. The untimed step has nothing to archive and keeps its
  // single one.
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
