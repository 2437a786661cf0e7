// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import type { TFunction } from 'i18next';
import { expect, test } from 'vitest';
import { SimpleStopwatch } from './SimpleStopwatch';

test('a lap counts when the finger leaves the glass: browsers send no click for one that slipped', () => {
  render(<SimpleStopwatch t={((key: string) => key) as TFunction} />);
  fireEvent.click(screen.getByRole('button', { name: 'Start' }));
  const lap = screen.getByRole('button', { name: 'times.lap' });
  const touch = { changedTouches: [{ identifier: 1, screenX: 0, screenY: 0 }] };
  for (const clicks of [false, true]) {
    fireEvent.pointerDown(lap);
    fireEvent.touchStart(lap, touch);
    fireEvent.touchEnd(lap, touch);
    if (clicks) fireEvent.click(lap, { detail: 1 });
  }
  expect(screen.getAllByRole('listitem')).toHaveLength(2);
});
