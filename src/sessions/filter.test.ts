import { expect, test } from 'vitest';
import type { Session } from '../db/types';
import { filterSessions } from './filter';

const session = (id: number, prozess: string, mitarbeiter: string, coach: string, aufnahmedatum: string): Session => ({
  id,
  prozess,
  mitarbeiter,
  coach,
  aufnahmedatum,
  createdAt: 0,
  updatedAt: 0,
});
const sessions = [session(1, 'Montage Bauteil A', 'Öner', '', '2024-05-01'), session(2, 'Rüsten', 'Kaya', 'Berg', '2025-01-24')];

test.each([
  ['MONTAGE', [1]],
  ['öner', [1]],
  ['berg', [2]],
  ['2024', [1]],
  ['-24', [2]],
  ['  ', [1, 2]],
  ['rüsten ', []],
])('searching for "%s"', (search, found) => {
  expect(filterSessions(sessions, search).map(({ id }) => id)).toEqual(found);
});
