import type { MouseEvent } from 'react';

const DOUBLE_TAP_MS = 400;
let uncountedTapAt = Number.NEGATIVE_INFINITY;

/** To be told of a tap that counted without a click: the browser takes the second half of a double tap for a first one then. */
export function noteTapWithoutClick({ timeStamp }: { timeStamp: number }) {
  uncountedTapAt = timeStamp;
}

/**
 * For the button that takes the place of another one: a double tap on that must not press it. The rule for the whole page
 * sees only buttons that are gone, and holds one tap; this also covers those that stay and move, and a third tap.
 */
export function onFirstTap(action: (event: MouseEvent) => void) {
  return (event: MouseEvent) => {
    // It counts the taps in a row.
    if (event.detail < 2 && event.timeStamp - uncountedTapAt > DOUBLE_TAP_MS) action(event);
  };
}
