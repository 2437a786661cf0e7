import { type RefObject, useEffect, useRef } from 'react';
import { useEscape } from './Dialog';

const LEAVING = ['pointerdown', 'focusin'];

/** Closes an open list on Escape and Back, and on a press anywhere outside the element or a focus that leaves it. */
export function useDismiss(element: RefObject<HTMLElement | null>, open: boolean, close: () => void) {
  const latest = useRef(close);
  latest.current = close;
  useEscape(close, open);
  useEffect(() => {
    if (!open) return;
    const closeFromOutside = (event: Event) => {
      if (!element.current?.contains(event.target as Node)) latest.current();
    };
    for (const kind of LEAVING) document.addEventListener(kind, closeFromOutside);
    return () => {
      for (const kind of LEAVING) document.removeEventListener(kind, closeFromOutside);
    };
  }, [element, open]);
}
