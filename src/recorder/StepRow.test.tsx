// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { StepRow } from './StepRow';

test('a double tap deletes one step, not the one that moves up too', () => {
  const onDelete = vi.fn();
  const row = (id: number) => (
    <StepRow
      key={id}
      step={{ id, sessionId: 1, nr: 0, name: `S${id}`, measurements: [] }}
      currentCycle={0}
      onNameChange={vi.fn()}
      onDelete={onDelete}
    />
  );
  const { rerender } = render(row(1));
  const press = (detail: number) => fireEvent.click(screen.getByRole('button', { name: 'stepRow.deleteAria' }), { detail });
  press(1);
  rerender(row(2));
  press(2);
  expect(onDelete).toHaveBeenCalledTimes(1);
});
