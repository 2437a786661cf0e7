// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { ToastProvider } from '../ui/toasts';
import { StepList } from './StepList';

const steps = [1, 2, 3].map((id) => ({ id, sessionId: 1, nr: id, name: `S${id}`, measurements: [null] }));
const nothing = () => {};

test('the other steps can be timed after the one being timed is gone', () => {
  const list = (shown: typeof steps) => (
    <ToastProvider>
      <StepList
        sessionId={1}
        steps={shown}
        currentCycle={0}
        runningStep={undefined}
        canMeasure
        onMeasure={nothing}
        onAdd={nothing}
      />
    </ToastProvider>
  );
  const { rerender } = render(list(steps));
  const measureButtons = () => screen.getAllByRole<HTMLButtonElement>('button', { name: 'view.measureAria' });
  fireEvent.click(measureButtons()[0] as HTMLElement);
  // The second half of a double tap meets the button that has just taken the place of the first.
  fireEvent.click(screen.getByRole('button', { name: 'view.stopMeasureAria' }), { detail: 2 });
  expect(measureButtons().map(({ disabled }) => disabled)).toEqual([true, true]);
  rerender(list(steps.slice(1)));
  expect(measureButtons().map(({ disabled }) => disabled)).toEqual([false, false]);
});
