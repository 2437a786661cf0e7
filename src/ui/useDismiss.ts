import { type RefObject, useEffect, useRef } from 'react';
import { useEscape } from './Dialog';

/** Closes an open list on Escape and on a press anywhere outside the element. */
export function useDismiss(element: RefObject<HTMLElement | null>, open: boolean, close: () => void) {
  const latest = useRef(close);
  latest.current = close;
  useEscape(close, open);
  useEffect(() => {
    if (!open) return;
    const closeFromOutside = (event: MouseEvent) => {
      if (!element.current?.contains(event.target as Node)) latest.current();
    };
    document.addEventListener('mousedown', closeFromOutside);
    return () => document.removeEventListener('mousedown', closeFromOutside);
  }, [element, open]);
}
