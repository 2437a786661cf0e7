import type { MouseEvent } from 'react';

/** For the button that takes the place of another one: the second half of a double tap on that must not press it. */
export function onFirstTap(action: () => void) {
  return ({ detail: tapsInARow }: MouseEvent) => {
    if (tapsInARow < 2) action();
  };
}
