// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import type { ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import { ToastProvider } from '../ui/toasts';
import { CyclesMode } from './CyclesMode';

/**
 * Only the second test renders inside these providers, because it presses the restore button after
 * steps have gone. The first one renders CyclesMode bare.
 */
const InApp = ({ children }: { children: ReactNode }) => (
  <ToastProvider>
    <MemoryRouter>{children}</MemoryRouter>
  </ToastProvider>
);

// The second test swaps in a fake clock, which would otherwise stay in place for whatever runs
// after it.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('the other steps can be timed after the one being timed is deleted', () => {
  render(<CyclesMode ordering={false} />);
  // Looked up anew at each call, since starting, stopping and deleting all change which buttons
  // exist.
  const measureButtons = () => screen.getAllByRole<HTMLButtonElement>('button', { name: 'view.measureAria' });
  fireEvent.click(measureButtons()[0] as HTMLElement);
  // The second half of a double tap meets the button that has just taken the place of the first.
  fireEvent.click(screen.getByRole('button', { name: 'Stop' }), { detail: 2 });
  // getAllByRole throws when it finds nothing, so this can't pass on an empty list.
  expect(measureButtons().every(({ disabled }) => disabled)).toBe(true);
  // The first tap deletes the step being timed. The next one carries detail 2, as the second half
  // of a double tap, and must spare the step that moved up: five steps become four, not three.
  fireEvent.click(screen.getAllByRole('button', { name: 'times.deleteStepAria' })[0] as HTMLElement);
  fireEvent.click(screen.getAllByRole('button', { name: 'times.deleteStepAria' })[0] as HTMLElement, { detail: 2 });
  expect(measureButtons().map(({ disabled }) => disabled)).toEqual([false, false, false, false]);
});

test('a step deleted after a run takes its laps along and brings them back; the others keep the names they are to be saved with', async () => {
  // Only the clock and the animation frames are faked. Promises and setTimeout stay real, so the
  // async act in press can still settle.
  vi.useFakeTimers({ toFake: ['performance', 'requestAnimationFrame', 'cancelAnimationFrame'] });
  render(<CyclesMode ordering={false} />, { wrapper: InApp });
  const press = (name: string | RegExp, nth = 0) =>
    act(async () => void fireEvent.click(screen.getAllByRole('button', { name })[nth] as HTMLElement));
  await press('GO');
  for (const ms of [1000, 2000, 3000, 4000, 5000]) {
    vi.advanceTimersByTime(ms);
    await press('recorder.nextStepAria');
  }
  await press('recorder.stopBtn');
  await press('times.saveAsSession');
  const namesToSave = () =>
    within(screen.getByRole('group', { name: 'recorder.stepNames' })).getAllByRole<HTMLInputElement>('textbox');
  // The third step is renamed and the second then deleted, so the name has to turn up at index 1
  // of the four that are left.
  fireEvent.change(namesToSave()[2] as HTMLElement, { target: { value: 'Pack' } });
  await press('times.deleteStepAria', 1);
  expect(namesToSave().map(({ value }) => value === 'Pack')).toEqual([false, true, false, false]);

  const laps = () => {
    const [results] = screen.getAllByRole('table');
    const rows = within(results as HTMLElement).getAllByRole('row');
    const cells = within(rows.at(-1) as HTMLElement).getAllByRole('cell');
    return cells.map(({ textContent }) => textContent).join(' ');
  };
  // The 2.00s lap went with its step, and the sum fell from 15.00s to 13.00s.
  expect(laps()).toBe('1.00s 3.00s 4.00s 5.00s 13.00s');

  const all = '1.00s 2.00s 3.00s 4.00s 5.00s 15.00s';
  await press('actions.restore');
  expect(laps()).toBe(all);
  await press('templatePicker.templates');
  await press(/^templatePicker.builtInMontage/);
  // The template's steps hold no times, so the unit appears nowhere in the row.
  expect(laps()).not.toContain('s');
  await press('actions.restore');
  expect(laps()).toBe(all);
});
