// @vitest-environment jsdom
import { act, cleanup, createEvent, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { onFirstTap } from './onFirstTap';
import { ToastProvider } from './toasts';
import { useRestoreOffers } from './useRestoreOffers';

/** A page with what takes away its own controls. */
function Page() {
  const [rows, setRows] = useState(['a', 'b', 'c']);
  const [isNaming, setIsNaming] = useState(false);
  const [isRunning, setIsRunning] = useState(false);
  const [isKept, setIsKept] = useState(false);
  const [disabled, setDisabled] = useState(false);
  const { offer, offers } = useRestoreOffers();
  const later = (ms: number) => {
    setDisabled(true);
    setTimeout(() => setDisabled(false), ms);
  };
  return (
    <main>
      <button type="button" onClick={() => setIsNaming(true)}>
        name
      </button>
      <ul>
        {rows.map((row) => (
          <li key={row}>
            <input />
            <button type="button">open {row}</button>
            <button type="button" onClick={() => setRows(rows.filter((other) => other !== row))}>
              delete {row}
            </button>
          </li>
        ))}
      </ul>
      {isNaming && (
        <form>
          <input />
          <button type="button" onClick={() => setIsNaming(false)}>
            cancel
          </button>
        </form>
      )}
      {isRunning ? (
        <div>
          <button type="button">reset</button>
          <button type="button" className="btn-primary">
            again
          </button>
        </div>
      ) : (
        <button type="button" onClick={() => setIsRunning(true)}>
          stop
        </button>
      )}
      <div>
        <button type="button" disabled={disabled} onClick={() => later(100)}>
          save
        </button>
        <button type="button" disabled={disabled} onClick={() => later(5000)}>
          less
        </button>
        <button type="button">more</button>
      </div>
      <div hidden={isKept}>
        <button type="button" onClick={() => setIsKept(true)}>
          hide
        </button>
      </div>
      <section>
        <button
          type="button"
          onClick={() => {
            setRows([]);
            offer('all', () => {});
          }}
        >
          clear
        </button>
      </section>
      {offers}
    </main>
  );
}

const button = (name: string) => screen.getByRole('button', { name });
const focused = () => document.activeElement?.textContent;
/** The browser sends a click without a count for a key. */
async function pressKey(name: string) {
  act(() => button(name).focus());
  fireEvent.keyDown(button(name), { key: 'Enter' });
  await act(async () => fireEvent.click(button(name), { detail: 0 }));
}

beforeEach(() => {
  vi.useFakeTimers();
  render(
    <ToastProvider>
      <Page />
    </ToastProvider>,
  );
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test.each([
  ['the same button of the next row', ['delete b'], 'delete c'],
  ['that of the row before, where none follows', ['delete c'], 'delete b'],
  ['the one beside the list, where no row is left', ['delete b', 'delete c', 'delete a'], 'stop'],
  ['what opened the form that has closed', ['name', 'cancel'], 'name'],
  ['the button that leads on, in what is new', ['stop'], 'again'],
  ['what stands beside it, where it is only kept out of sight', ['hide'], 'clear'],
])('a key that takes away its own button hands the focus to %s', async (_, presses, expected) => {
  for (const press of presses) await pressKey(press);
  expect(focused()).toBe(expected);
});

test('a button that is busy keeps the focus, one that stays disabled hands it on', async () => {
  await pressKey('save');
  for (const ms of [200, 1000]) await act(() => vi.advanceTimersByTimeAsync(ms));
  expect(focused()).toBe('save');
  await pressKey('less');
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(focused()).toBe('more');
});

test.each([
  ['at once presses nothing', 0, [], false],
  ['half a second later counts', 600, [], true],
  ['after another key counts', 0, ['Tab'], true],
])('a press on what got the focus by itself %s', async (_, after, between, counts) => {
  await pressKey('stop');
  for (const key of between) fireEvent.keyDown(button('again'), { key });
  const second = createEvent.keyDown(button('again'), { key: 'Enter' });
  Object.defineProperty(second, 'timeStamp', { value: second.timeStamp + after });
  expect(fireEvent(button('again'), second)).toBe(counts);
});

test('a press counts on what something else gave the focus to, long after the last one', () => {
  const earlier = createEvent.keyDown(button('stop'), { key: 'Enter' });
  Object.defineProperty(earlier, 'timeStamp', { value: earlier.timeStamp - 2000 });
  fireEvent(button('stop'), earlier);
  act(() => button('more').focus());
  expect(fireEvent.keyDown(button('more'), { key: 'Enter' })).toBe(true);
});

test.each([
  ['at once is the second half of a double one', [], 1],
  ['after Escape has closed what it opened counts', ['Escape'], 2],
])('a press on the same button %s', (_, between, counted) => {
  const open = vi.fn();
  render(
    <button type="button" onClick={onFirstTap(open)}>
      open
    </button>,
  );
  const press = () => fireEvent.click(button('open'), { detail: 0 });
  press();
  for (const key of between) fireEvent.keyDown(button('open'), { key });
  press();
  expect(open).toHaveBeenCalledTimes(counted);
});

test('a held key presses nothing that got the focus meanwhile, and a finger hands none on', async () => {
  await pressKey('delete a');
  expect(fireEvent.keyPress(button('delete b'), { key: 'Enter', charCode: 13 })).toBe(false);
  act(() => button('delete b').focus());
  fireEvent.pointerDown(button('delete b'));
  await act(async () => fireEvent.click(button('delete b'), { detail: 1 }));
  expect(document.activeElement).toBe(document.body);
});

test.each(['Enter', ' '])('the key "%s" of a barcode scanner presses no button, but reaches a field', (key) => {
  const press = (target: Element) => fireEvent.keyDown(target, { key });
  expect(press(button('stop'))).toBe(true);
  fireEvent.keyDown(button('stop'), { key: '7' });
  expect(press(button('stop'))).toBe(false);
  expect(press(screen.getAllByRole('textbox')[0] as Element)).toBe(true);
});

test('a field that was tapped and left stays left, so that a phone opens no keyboard', async () => {
  const [field] = screen.getAllByRole('textbox');
  fireEvent.pointerDown(field as Element);
  act(() => field?.focus());
  fireEvent.keyDown(field as Element, { key: 'Enter' });
  field?.blur();
  await act(async () => fireEvent.click(button('name'), { detail: 1 }));
  expect(document.activeElement).toBe(document.body);
});

test('Enter that is held down is one press, but makes lines where lines are typed', () => {
  const hold = (target: Element) => fireEvent.keyDown(target, { key: 'Enter', repeat: true });
  expect(hold(button('stop'))).toBe(false);
  const lines = document.body.appendChild(document.createElement('textarea'));
  expect(hold(lines)).toBe(true);
  lines.remove();
});

test('Tab leads out of the page, also while something changes there', async () => {
  act(() => button('more').focus());
  fireEvent.keyDown(button('more'), { key: 'Tab' });
  button('more').blur();
  await act(async () => fireEvent.click(button('name'), { detail: 1 }));
  expect(document.activeElement).toBe(document.body);
});

test('Tab leads out of a message, also where the button behind it has gone', async () => {
  await pressKey('clear');
  expect(focused()).toBe('actions.restore');
  fireEvent.keyDown(button('actions.close'), { key: 'Tab' });
  act(() => button('actions.close').focus());
  fireEvent.keyDown(button('actions.close'), { key: 'Tab' });
  expect(focused()).toBe('clear');
});
