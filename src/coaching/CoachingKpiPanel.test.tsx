// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ToastProvider } from '../ui/toasts';
import { CoachingKpiPanel } from './CoachingKpiPanel';

test('a key figure that cannot be kept for the next coaching is reported', () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('The disk is full.', 'QuotaExceededError');
  });
  render(
    <ToastProvider>
      <CoachingKpiPanel kpis={{}} onKpisChange={vi.fn()} customKpis={[]} onCustomKpisChange={vi.fn()} />
    </ToastProvider>,
  );
  fireEvent.click(screen.getByText('page.kpiAddCustom'));
  fireEvent.change(screen.getByLabelText('page.kpiNameLabel'), { target: { value: 'Ausbringung' } });
  fireEvent.click(screen.getByText('OK'));
  expect(screen.getByText('misc.error')).toBeDefined();
});
