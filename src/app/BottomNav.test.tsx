// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { MemoryRouter } from 'react-router';
import { expect, test } from 'vitest';
import { BottomNav } from './BottomNav';

test('the second half of a double tap that closed a dialog above does not leave the page', () => {
  render(<BottomNav />, { wrapper: MemoryRouter });
  const current = () => screen.getAllByRole('link').findIndex((link) => link.hasAttribute('aria-current'));
  const home = current();
  const tap = (detail: number) => fireEvent.click(screen.getAllByRole('link')[0] as Element, { detail });
  tap(2);
  expect(current()).toBe(home);
  tap(1);
  expect(current()).toBe(0);
});
