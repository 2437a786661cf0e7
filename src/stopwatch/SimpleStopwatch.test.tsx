// @vitest-environment jsdom
import { createEvent, fireEvent, render, screen } from '@testing-library/react';
import type { TFunction } from 'i18next';
import { expect, test } from 'vitest';
import { LAP_DEBOUNCE_MS } from '../recorder/machine';
import { SimpleStopwatch } from './SimpleStopwatch';

/** As long as the shortest lap. */
const work = () => new Promise((done) => setTimeout(done, LAP_DEBOUNCE_MS));

test('a lap counts when the finger leaves the glass, not again by its click or a bounce: a slip sends no click', async () => {
  render(<SimpleStopwatch t={((key: string) => key) as TFunction} />);
  fireEvent.click(screen.getByRole('button', { name: 'Start' }));
  const lap = screen.getByRole('button', { name: 'times.lap' });
  const touch = { changedTouches: [{ identifier: 1, screenX: 0, screenY: 0 }] };
  for (const clicks of [false, true]) {
    await work();
    fireEvent.pointerDown(lap);
    fireEvent.touchStart(lap, touch);
    fireEvent.touchEnd(lap, touch);
    if (clicks) fireEvent.click(lap, { detail: 1 });
  }
  fireEvent.click(lap);
  expect(screen.getAllByRole('listitem')).toHaveLength(2);
});

test('Stop counts for a thumb that slips, and a second tap in its place clears nothing', async () => {
  render(<SimpleStopwatch t={((key: string) => key) as TFunction} />);
  fireEvent.click(screen.getByRole('button', { name: 'Start' }));
  await work();
  fireEvent.click(screen.getByRole('button', { name: 'times.lap' }));
  const stop = screen.getByRole('button', { name: 'stopwatch.stop' });
  const touch = { changedTouches: [{ identifier: 1, screenX: 0, screenY: 0 }] };
  fireEvent.pointerDown(stop);
  fireEvent.touchStart(stop, touch);
  fireEvent.pointerCancel(stop);
  const lift = createEvent.touchEnd(stop, touch);
  fireEvent(stop, lift);
  const reset = screen.getByRole('button', { name: 'Reset' });
  const secondTap = createEvent.click(reset, { detail: 1 });
  // However long it took to find the button here.
  Object.defineProperty(secondTap, 'timeStamp', { value: lift.timeStamp + 100 });
  fireEvent(reset, secondTap);
  expect(screen.getAllByRole('listitem')).toHaveLength(1);
});
