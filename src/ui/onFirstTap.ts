import type { MouseEvent } from 'react';

/**
 * For the button that takes the place of another one: a double tap on that must not press it. The rule for the whole page
 * sees only buttons that are gone, and holds one tap; this also covers those that stay and move, and a third tap.
 */
export function onFirstTap(action: (event: MouseEvent) => void) {
  return (event: MouseEvent) => {
    // It counts the taps in a row.
    if (event.detail < 2) action(event);
  };
}
