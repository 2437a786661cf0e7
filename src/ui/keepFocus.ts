import type { MouseEvent } from 'react';

/** For the button beside a field that is filled again and again: the field keeps the focus, and a phone its keyboard. */
export const keepFocus = { onMouseDown: (event: MouseEvent) => event.preventDefault() };
