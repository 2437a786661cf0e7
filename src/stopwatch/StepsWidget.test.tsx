// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { CyclesMode } from './CyclesMode';

test('the other steps can be timed after the one being timed is deleted', () => {
  render(<CyclesMode shown ordering={false} />);
  const measureButtons = () => screen.getAllByRole<HTMLButtonElement>('button', { name: 'times.measure' });
  fireEvent.click(measureButtons()[0] as HTMLElement);
  expect(measureButtons().every(({ disabled }) => disabled)).toBe(true);
  fireEvent.click(screen.getAllByRole('button', { name: 'times.deleteStepAria' })[0] as HTMLElement);
  expect(measureButtons().map(({ disabled }) => disabled)).toEqual([false, false, false, false]);
});
