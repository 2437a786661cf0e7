// @vitest-environment jsdom
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { Dialog } from './Dialog';
import { DropdownSelect } from './DropdownSelect';

const options = ['a', 'b', 'c'].map((value) => ({ value, label: value.toUpperCase() }));

test('arrow presses move on although the caller has not stored the last one yet', () => {
  const onChange = vi.fn();
  // The value stays "a" throughout, as with a caller slow to store. The first press only opens the
  // list, the second reaches "b" and the third "c"; counted from the value, the third would give
  // "b" again.
  render(<DropdownSelect label="A" value="a" options={options} onChange={onChange} />);
  const control = screen.getByRole('button');
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown']) fireEvent.keyDown(control, { key });
  expect(onChange.mock.calls).toEqual([['b'], ['c']]);
  // The mark follows what the keys reached, not the value passed in.
  expect(screen.getByRole('option', { selected: true }).textContent).toBe('C');
});

test('it closes on a press outside, and a disabled choice cannot be made', () => {
  const onChange = vi.fn();
  render(
    <DropdownSelect
      label="A"
      value="a"
      groups={[{ group: 'G', options: [{ value: 'x', label: 'X', disabled: true }] }]}
      onChange={onChange}
    />,
  );
  fireEvent.click(screen.getByRole('button'));
  // The click on the disabled choice neither reports a value nor closes the list: the group looked
  // up next is still there.
  fireEvent.click(screen.getByRole('option'));
  expect(screen.getByRole('group').getAttribute('aria-label')).toBe('G');
  fireEvent.pointerDown(document.body);
  expect(screen.queryByRole('listbox')).toBeNull();
  expect(onChange).not.toHaveBeenCalled();
});

test('Escape closes the list, not the dialog around it, and the focus goes back to the control', () => {
  const onClose = vi.fn();
  render(
    <Dialog label="D" onClose={onClose}>
      <DropdownSelect label="A" value="a" options={options} onChange={vi.fn()} />
    </Dialog>,
  );
  const control = screen.getByRole('button');
  fireEvent.click(control);
  // With the focus in the list, closing would remove the focused element from the page, so the
  // control has to take the focus first. The dialog opened earlier than the list and must not hear
  // this Escape.
  act(() => screen.getByRole('listbox').focus());
  fireEvent.keyDown(document.activeElement as Element, { key: 'Escape' });
  expect(screen.queryByRole('listbox')).toBeNull();
  expect(document.activeElement).toBe(control);
  expect(onClose).not.toHaveBeenCalled();
});
