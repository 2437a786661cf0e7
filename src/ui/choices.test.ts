import { expect, test } from 'vitest';
import { type DropdownMove, moveByKey } from './choices';

const choices = [
  { value: 'a', label: 'A' },
  { value: 'b', label: 'B', disabled: true },
  { value: 'c', label: 'C' },
];

test.each<[string, boolean, string, DropdownMove | null]>([
  ['Enter', false, 'a', { open: true }],
  [' ', false, 'a', { open: true }],
  ['ArrowDown', false, 'a', { open: true }],
  ['ArrowUp', false, 'a', null],
  ['Enter', true, 'a', { open: false }],
  ['x', true, 'a', null],
  ['ArrowDown', true, 'a', { open: true, choose: 'c' }],
  ['ArrowDown', true, 'c', { open: true, choose: 'a' }],
  ['ArrowUp', true, 'a', { open: true, choose: 'c' }],
  ['ArrowUp', true, 'c', { open: true, choose: 'a' }],
  ['ArrowDown', true, 'elsewhere', { open: true, choose: 'a' }],
  ['ArrowUp', true, 'elsewhere', { open: true, choose: 'c' }],
])('key "%s" with the list open: %s, on "%s"', (key, open, value, move) => {
  expect(moveByKey(key, open, value, choices)).toEqual(move);
});

test('the arrows do nothing where nothing can be chosen', () => {
  expect(moveByKey('ArrowDown', true, 'b', [{ value: 'b', label: 'B', disabled: true }])).toEqual({ open: true });
});
