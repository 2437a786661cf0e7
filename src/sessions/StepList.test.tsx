// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { ToastProvider } from '../ui/toasts';
import { StepList } from './StepList';

/**
 * Ids, numbers and names run together from 1 to 3, so S1 is the first row. The one empty slot
 * matches the current cycle 0.
 */
const steps = [1, 2, 3].map((id) => ({ id, sessionId: 1, nr: id, name: `S${id}`, measurements: [null] }));
const nothing = () => {};
/**
 * The list reports failures as toasts and therefore needs the provider around it. Calling this
 * again with other steps gives the element for a rerender.
 */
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
      onRemove={nothing}
      takeTyped={null}
    />
  </ToastProvider>
);

test('the other steps can be timed after the one being timed is gone', () => {
  const { rerender } = render(list(steps));
  const measureButtons = () => screen.getAllByRole<HTMLButtonElement>('button', { name: 'view.measureAria' });
  fireEvent.click(measureButtons()[0] as HTMLElement);
  // The second half of a double tap meets the button that has just taken the place of the first.
  fireEvent.click(screen.getByRole('button', { name: 'view.stopMeasureAria' }), { detail: 2 });
  expect(measureButtons().map(({ disabled }) => disabled)).toEqual([true, true]);
  // Passes S2 and S3 alone, the way the list would look after S1, the pressed one, was deleted.
  rerender(list(steps.slice(1)));
  expect(measureButtons().map(({ disabled }) => disabled)).toEqual([false, false]);
});

test('times taken of one step alone are all kept, however late the list shows them', async () => {
  const id = await db.steps.add({ sessionId: 1, nr: 0, name: 'S', measurements: [null, null, null] });
  // The list gets its own copy of the step, which stays at three empty slots. It doesn't hear of
  // the first time before the second is taken, so the count has to come from the database.
  render(list([{ id, sessionId: 1, nr: 0, name: 'S', measurements: [null, null, null] }]));
  for (const name of ['view.measureAria', 'view.stopMeasureAria', 'view.measureAria', 'view.stopMeasureAria'])
    fireEvent.click(screen.getByRole('button', { name }));
  await vi.waitFor(async () => expect((await db.steps.get(id))?.measurements.filter(Boolean)).toHaveLength(2));
});

test('names that are typed faster than the disk stores them all become steps', async () => {
  render(list([]));
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'times.addStepPlaceholder' });
  for (const name of ['Falten', 'Einlegen', 'Zukleben']) {
    fireEvent.change(field, { target: { value: name } });
    fireEvent.submit(field);
  }
  await vi.waitFor(async () => {
    const stored = await db.steps.toArray();
    // The tables aren't cleared between these tests, so a step from the one above may be there
    // too. The comparison allows for extra names and for another order.
    expect(stored.map(({ name }) => name)).toEqual(expect.arrayContaining(['Falten', 'Einlegen', 'Zukleben']));
  });
  expect(field.value).toBe('');
});
