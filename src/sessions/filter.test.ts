/*
 * Checks which sessions a search text finds, in stored fields as well as in the day as it is
 * shown.
 */
import { expect, test } from 'vitest';
import { session } from '../figures/testSteps';
import { filterSessions } from './filter';

const sessions = [
  session(1, { prozess: 'Montage Bauteil A', mitarbeiter: 'Öner', aufnahmedatum: '2024-05-01' }),
  session(2, { prozess: 'Rüsten', mitarbeiter: 'Kaya', coach: 'Berg', aufnahmedatum: '2025-01-24' }),
];

// A blank search finds all, but 'rüsten ' finds none: its trailing space is searched for, too.
test.each([
  ['MONTAGE', [1]],
  ['öner', [1]],
  ['berg', [2]],
  ['2024', [1]],
  ['-24', [2]],
  ['jan 24, 2025', [2]],
  ['  ', [1, 2]],
  ['rüsten ', []],
])('searching for "%s"', (search, found) => {
  expect(filterSessions(sessions, search).map(({ id }) => id)).toEqual(found);
});
