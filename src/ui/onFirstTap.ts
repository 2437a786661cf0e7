import type { MouseEvent } from 'react';

const DOUBLE_TAP_MS = 400;
let uncountedTapAt = Number.NEGATIVE_INFINITY;
let keyPress = { on: null as EventTarget | null, at: Number.NEGATIVE_INFINITY };

/** To be told of a tap that counted without a click: the browser takes the second half of a double tap for a first one then. */
export function noteTapWithoutClick({ timeStamp }: { timeStamp: number }) {
  uncountedTapAt = timeStamp;
}

/** To be told of any other key: the next press is none in a row then, but meant. */
export function endKeyPresses() {
  keyPress.on = null;
}

/** Browsers count taps in a row, but no presses of a key. */
function isSecondByKey({ detail, currentTarget: on, timeStamp: at }: MouseEvent): boolean {
  if (detail !== 0) return false;
  const last = keyPress;
  keyPress = { on, at };
  return on === last.on && at - last.at < DOUBLE_TAP_MS;
}

/**
 * For the button that takes the place of another one: a double tap on that must not press it. The rule for the whole page
 * sees only buttons that are gone, and holds one tap; this also covers those that stay and move, and a third tap.
 */
export function onFirstTap(action: (event: MouseEvent) => void) {
  return (event: MouseEvent) => {
    if (event.detail < 2 && !isSecondByKey(event) && event.timeStamp - uncountedTapAt > DOUBLE_TAP_MS) action(event);
  };
}
