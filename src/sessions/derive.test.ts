/*
 * Checks the two functions that reorder data of archived recordings: showing one in place of the
 * current recording, and naming one. Neither needs a database.
 */
import { expect, test } from 'vitest';
import type { MeasurementSlots } from '../db/types';
import { stepStatsAll } from '../figures/steps';
import { step as anyStep, slots as laps } from '../figures/testSteps';
import { withRecordingName, withRecordingShown } from './derive';

const step = (measurements: MeasurementSlots, archived: MeasurementSlots[] = []) => anyStep(1, measurements, ...archived);

test('a shown recording changes places with the current one', () => {
  // Recording 1 exists only for the first step. The others show as many empty slots as they have
  // current ones, one and two.
  const steps = [step(laps(1, 2), [laps(3), laps(4)]), step(laps(5), [laps(6)]), step(laps(7, null))];
  const shown = withRecordingShown(steps, 1);
  expect(shown.map((each) => each.measurements)).toEqual([laps(4), laps(null), laps(null, null)]);
  expect(shown.map(stepStatsAll)).toEqual(steps.map(stepStatsAll));
});

test('a name goes to its recording, whichever have one', () => {
  expect(withRecordingName(undefined, 2, 'Late shift')).toEqual(['', '', 'Late shift']);
  expect(withRecordingName(['a', 'b'], 0, 'c')).toEqual(['c', 'b']);
});
