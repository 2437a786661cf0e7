// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import type { TFunction } from 'i18next';
import { expect, test } from 'vitest';
import { SimpleStopwatch } from './SimpleStopwatch';

test('a lap counts when the finger leaves the glass: browsers send no click for one that slipped', () => {
  render(<SimpleStopwatch t={((key: string) => key) as TFunction} />);
  fireEvent.click(screen.getByRole('button', { name: 'Start' }));
  const lap = screen.getByRole('button', { name: 'times.lap' });
  const touch = { pointerType: 'touch', pointerId: 1, bubbles: true };
  for (const clicks of [false, true]) {
    for (const type of ['pointerdown', 'pointerup']) fireEvent(lap, new PointerEvent(type, touch));
    if (clicks) fireEvent.click(lap, { detail: 1 });
  }
  expect(screen.getAllByRole('listitem')).toHaveLength(2);
});
