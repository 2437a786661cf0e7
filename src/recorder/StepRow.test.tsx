// @vitest-environment jsdom
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { StepRow } from './StepRow';
import { CostFields } from './summary/CostFields';

// After the first press row 2 stands where row 1 was, newly mounted under its own key, so it can't
// know of that press. Only the click's detail, 2 for the second of a double tap, tells it to do
// nothing.
test('a double tap deletes one step, not the one that moves up too', () => {
  const onDelete = vi.fn();
  const row = (id: number) => (
    <StepRow
      key={id}
      step={{ id, sessionId: 1, nr: 0, name: `S${id}`, measurements: [] }}
      position={1}
      currentCycle={0}
      onNameChange={vi.fn()}
      onDelete={onDelete}
    />
  );
  const { rerender } = render(row(1));
  const press = (detail: number) => fireEvent.click(screen.getByRole('button', { name: /deleteAria/ }), { detail });
  press(1);
  rerender(row(2));
  press(2);
  expect(onDelete).toHaveBeenCalledTimes(1);
});

test('what could not be stored stays in its field', async () => {
  // Answers false, but only after the blur is over, so the test can look at the field both before
  // and after the refusal.
  const refuse = async () => false;
  const step = { id: 1, sessionId: 1, nr: 0, name: 'S1', measurements: [] };
  render(
    <>
      <StepRow step={step} position={1} currentCycle={0} onNameChange={refuse} onDelete={vi.fn()} />
      <CostFields
        onSalaryChange={refuse}
        onMultiplierChange={refuse}
        onWeeklyHoursChange={refuse}
        onCyclesPerDayChange={refuse}
      />
    </>,
  );
  // 37 will do both as a step's name and as a number, so one value serves all the fields.
  for (const field of screen.getAllByRole<HTMLInputElement>('textbox')) {
    fireEvent.change(field, { target: { value: '37' } });
    fireEvent.blur(field);
    // Neither while the answer is on its way nor with it does the earlier entry come back.
    expect(field.value).toBe('37');
    // Lets the pending refusal arrive and be rendered before the second look.
    await act(async () => {});
    expect(field.value).toBe('37');
  }
});
