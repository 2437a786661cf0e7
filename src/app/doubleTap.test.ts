// @vitest-environment jsdom
import { fireEvent } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { keepDoubleTapsToOnePage } from './doubleTap';

test('the second half of a double tap presses nothing on the page that the first half opened', () => {
  keepDoubleTapsToOnePage();
  const press = vi.fn();
  const button = document.body.appendChild(document.createElement('button'));
  button.addEventListener('click', press);
  fireEvent.click(button, { detail: 1 });
  fireEvent.click(button, { detail: 2 });
  expect(press).toHaveBeenCalledTimes(2);

  window.history.pushState(null, '', '/session/1');
  fireEvent.click(button, { detail: 2 });
  expect(press).toHaveBeenCalledTimes(2);
  fireEvent.click(button, { detail: 1 });
  expect(press).toHaveBeenCalledTimes(3);
});
