import type { FocusEvent } from 'react';

/** Around a field that shows a figure of the demo. */
export const DEMO_LOOK = '[&_input]:border-dashed [&_input]:border-warn [&_input]:text-warn [&_input]:italic';

/** For the focus of such a field: its figure makes way for the first key. */
export function selectAll(event: FocusEvent<HTMLInputElement>) {
  event.target.select();
}
