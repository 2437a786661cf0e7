import { expect, test } from 'vitest';
import { moveOnto, toggled } from './list';

const list = ['a', 'b', 'c', 'd'];

test.each([
  ['d', 'a', ['d', 'a', 'b', 'c']],
  ['a', 'c', ['b', 'c', 'a', 'd']],
])('%s dropped on %s takes its place', (item, target, expected) => expect(moveOnto(list, item, target)).toEqual(expected));

test.each([
  ['a', 'a'],
  ['a', 'x'],
  ['x', 'a'],
])('%s dropped on %s moves nothing', (item, target) => expect(moveOnto(list, item, target)).toBe(list));

test('an item is put last or taken away, the others keep their order', () => {
  expect(toggled(toggled(toggled(list, 'e'), 'b'), 'b')).toEqual(['a', 'c', 'd', 'e', 'b']);
});
