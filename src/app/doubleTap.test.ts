// @vitest-environment jsdom
import { fireEvent } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { holdSecondHalves } from './doubleTap';

holdSecondHalves();

function button(onClick: () => void) {
  const element = document.body.appendChild(document.createElement('button'));
  element.addEventListener('click', onClick);
  return element;
}

test.each([
  ['is gone', (cancel: Element) => cancel.remove()],
  ['slid out of the page', (cancel: Element) => cancel.setAttribute('inert', '')],
  ['scrolled away', (cancel: Element) => vi.spyOn(cancel, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, -300, 90, 44))],
])('the second half of a double tap does not press what came in place of the first, which %s', (_, take) => {
  const press = vi.fn();
  const behind = button(press);
  const cancel = button(() => take(cancel));
  fireEvent.click(cancel, { detail: 1 });
  // Nor does a field take the focus, or a link lead away.
  expect(fireEvent.mouseDown(behind, { detail: 2 })).toBe(false);
  expect(fireEvent.click(behind, { detail: 2 })).toBe(false);
  expect(press).not.toHaveBeenCalled();

  // What is still there may be pressed as fast as one likes.
  for (const detail of [3, 1, 2, 3]) fireEvent.click(behind, { detail });
  expect(press).toHaveBeenCalledTimes(4);
});

test('the second half of a double tap does not close what the first one has opened', () => {
  const toggle = vi.fn();
  const opener = button(toggle);
  opener.setAttribute('aria-expanded', 'false');
  for (const detail of [1, 2]) fireEvent.click(opener, { detail });
  expect(toggle).toHaveBeenCalledTimes(1);
});
