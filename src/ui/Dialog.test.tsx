// @vitest-environment jsdom
import { fireEvent, render, renderHook, screen } from '@testing-library/react';
import { StrictMode, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { Dialog, useEscape } from './Dialog';

/**
 * Its children sit inside the dialog, so an Opener within an Opener gives two dialogs open at
 * once, the inner one mounted later and therefore on top.
 */
function Opener({ name, children }: { name: string; children: React.ReactNode }) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setOpen(true)}>
        {name}
      </button>
      {open && (
        <Dialog label={`${name} dialog`} onClose={() => setOpen(false)}>
          {children}
        </Dialog>
      )}
    </>
  );
}

const button = (name: string) => screen.getByRole('button', { name });
/**
 * A click made by fireEvent doesn't move the focus as a real one would. Without the focus call the
 * dialog would find nothing to give the focus back to when it closes.
 */
const press = (name: string) => {
  button(name).focus();
  fireEvent.click(button(name));
};

test('a dialog keeps the focus, closes the topmost first, and gives focus and scrolling back', () => {
  // StrictMode mounts effects, cleans them up and mounts them again, so the count of scroll locks
  // and the trap's memory of the former focus must survive an extra round.
  render(
    <StrictMode>
      <Opener name="outer">
        <button type="button">first</button>
        <Opener name="inner">
          <button type="button">only</button>
        </Opener>
      </Opener>
    </StrictMode>,
  );
  press('outer');
  expect(document.activeElement).toBe(button('first'));
  expect(document.body.style.overflow).toBe('hidden');
  // jsdom moves no focus on Tab by itself, so what changes here is the trap's doing: back from the
  // first button it wraps round to the last.
  fireEvent.keyDown(button('first'), { key: 'Tab', shiftKey: true });
  expect(document.activeElement).toBe(button('inner'));

  press('inner');
  fireEvent.keyDown(button('only'), { key: 'Tab' });
  expect(document.activeElement).toBe(button('only'));
  // Only the inner dialog may hear this one. The outer stays, and the scroll lock goes from 2 to
  // 1, which leaves the page still; the second Escape brings it to 0 and clears the style.
  fireEvent.keyDown(document, { key: 'Escape' });
  expect(screen.queryAllByRole('dialog')).toHaveLength(1);
  expect(document.activeElement).toBe(button('inner'));
  fireEvent.keyDown(document, { key: 'Escape' });
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(document.activeElement).toBe(button('outer'));
  expect(document.body.style.overflow).toBe('');
});

test('text selected from inside to the backdrop doesn’t close the dialog; a press on the backdrop does', () => {
  render(
    <Opener name="open">
      <button type="button">inside</button>
    </Opener>,
  );
  press('open');
  const backdrop = screen.getByRole('dialog').parentElement as HTMLElement;
  // A drag from inside to the backdrop ends in a click whose target is the backdrop, so the click
  // alone looks like a press there. Only the remembered pointerdown target tells the two apart.
  fireEvent.pointerDown(button('inside'));
  fireEvent.click(backdrop);
  expect(screen.queryByRole('dialog')).not.toBeNull();
  fireEvent.pointerDown(backdrop);
  fireEvent.click(backdrop);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('a dialog that stays open on Escape keeps the key from what lies behind it', () => {
  const closeBehind = vi.fn();
  const close = vi.fn();
  // Registered before the dialog, this stands for a layer behind it. The dialog, opened last,
  // receives the Escape and drops it, so neither callback runs.
  renderHook(() => useEscape(closeBehind));
  render(
    <Dialog label="answer" onClose={close} closeOnEscape={false}>
      text
    </Dialog>,
  );
  fireEvent.keyDown(document, { key: 'Escape' });
  expect([closeBehind.mock.calls, close.mock.calls]).toEqual([[], []]);
});
