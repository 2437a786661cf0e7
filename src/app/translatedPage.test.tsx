// @vitest-environment jsdom
import { cleanup, render } from '@testing-library/react';
import { afterEach, beforeAll, expect, test } from 'vitest';
import { followTranslator } from './translatedPage';

beforeAll(followTranslator);
afterEach(cleanup);

function Steps({ count, note }: { count: number; note?: string }) {
  return (
    <p>
      Schritte: {count}
      {note && ` (${note})`}
      {count > 1 && <b>mehrere</b>}
      {count % 2 === 0 && 'gerade'}
    </p>
  );
}

const inFonts = (text: string) => {
  const outer = document.createElement('font');
  outer.append(document.createElement('font'));
  outer.firstElementChild?.append(text);
  return outer;
};

/** What browsers do to a text when they translate it. */
const TRANSLATORS: [string, (text: Text) => void][] = [
  ['puts an element in its place', (text) => text.replaceWith(inFonts(text.data))],
  [
    'puts an element before it and takes it away',
    (text) => {
      text.before(inFonts(text.data));
      text.remove();
    },
  ],
  [
    'takes it away and puts an element there',
    (text) => {
      const { parentNode, nextSibling } = text;
      text.remove();
      parentNode?.insertBefore(inFonts(text.data), nextSibling);
    },
  ],
  [
    'puts an element around it',
    (text) => {
      const outer = inFonts('');
      text.replaceWith(outer);
      outer.firstElementChild?.replaceChildren(text);
    },
  ],
  ['puts another text in its place', (text) => text.replaceWith(text.data)],
];

function translate(root: Node, replace: (text: Text) => void) {
  const texts: Text[] = [];
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  texts.forEach(replace);
}

test.each(TRANSLATORS)('texts come, change and go although a translator %s', async (_, replace) => {
  const { container, rerender } = render(<Steps count={1} />);
  const original = container.querySelector('p')?.firstChild as Text;
  for (const [props, shown] of [
    [{ count: 2 }, 'Schritte: 2mehreregerade'],
    [{ count: 3, note: 'neu' }, 'Schritte: 3 (neu)mehrere'],
    [{ count: 4, note: 'alt' }, 'Schritte: 4 (alt)mehreregerade'],
    [{ count: 1 }, 'Schritte: 1'],
  ] as const) {
    translate(container, replace);
    await Promise.resolve();
    rerender(<Steps {...props} />);
    await Promise.resolve();
    expect(container.textContent).toBe(shown);
  }
  // The original is shown again.
  container.querySelector('font')?.replaceWith(original);
  await Promise.resolve();
  rerender(<Steps count={2} />);
  expect(container.textContent).toBe('Schritte: 2mehreregerade');
});
