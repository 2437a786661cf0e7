import { expect, test } from 'vitest';
import { archivedSteps, completeCycleCount, withoutBrokenOffCycles, withSlot } from './slots';
import type { MeasurementSlots } from './types';

const lap = (deltaMs: number) => ({ startMs: 0, endMs: deltaMs, deltaMs });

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

const written = ({ measurements }: { measurements: MeasurementSlots }) => measurements.map((slot) => (slot ? 'x' : '-')).join('');

test.each([
  ['all steps are full', ['xxx', 'xxx'], ['xxx', 'xxx']],
  ['a step was added since', ['x', 'x', '-----'], ['x', 'x', '-----']],
  ['a step was added since and timed alone', ['xxxxx', 'xxxxx', 'x----'], ['xxxxx', 'xxxxx', 'x----']],
  ['a step was added to two cycles and timed alone', ['xx', 'xx', 'x----'], ['xx', 'xx', 'x----']],
  ['one added step was timed more often than the run, another never', ['xx', 'xxxx-', '-----'], ['xx', 'xxxx-', '-----']],
  ['one step was timed alone into every slot', ['xxxxx', 'xxx--', 'xxx--'], ['xxxxx', 'xxx--', 'xxx--']],
  ['the last cycle was broken off', ['xxxx-', 'xxx--'], ['xxx', 'xxx']],
  ['the last cycle was broken off behind the last slot', ['xxxx', 'xxx'], ['xxx', 'xxx']],
  ['a run was broken off, and a step added since', ['xxx--', 'xx---', '-----'], ['xx', 'xx', '--']],
  ['the first cycle was broken off', ['x----', 'x----', '-----'], ['', '', '']],
  ['only one step was ever timed, alone', ['xx---', '-----', '-----'], ['', '', '']],
])('what is worth archiving when %s', (_, texts, kept) => {
  expect(withoutBrokenOffCycles(steps(...texts)).map(written)).toEqual(kept);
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
