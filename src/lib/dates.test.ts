import { afterAll, beforeAll, expect, test } from 'vitest';
import { localDateKey, utcDay } from './dates';

const zone = process.env.TZ;
beforeAll(() => {
  process.env.TZ = 'America/New_York';
});
afterAll(() => {
  process.env.TZ = zone;
});

test('an evening in the Americas belongs to its own day, and to the next one in UTC', () => {
  const evening = new Date('2026-03-05T02:30:00Z');
  expect([localDateKey(evening), utcDay(evening)]).toEqual(['2026-03-04', '2026-03-05']);
});
