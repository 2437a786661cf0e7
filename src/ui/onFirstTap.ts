import type { MouseEvent } from 'react';

/** For the button that takes the place of another one: the second half of a double tap on that must not press it. */
export function onFirstTap(action: (event: MouseEvent) => void) {
  return (event: MouseEvent) => {
    // It counts the taps in a row.
    if (event.detail < 2) action(event);
  };
}
