// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { keepPart } from './keptParts';

test('the browser asks before a reload only as long as that would lose something', () => {
  const isAsked = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  const ends = [keepPart({ path: '/' }), keepPart({ path: '/times', clock: 'running' })];
  for (const end of ends) {
    expect(isAsked()).toBe(true);
    end();
  }
  expect(isAsked()).toBe(false);
});
