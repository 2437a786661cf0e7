import { useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';

/** While nothing is measured yet. */
const USUAL_WIDTH = 600;

/** The width of an element in pixels, on the screen and on paper. */
export function useWidth<T extends Element>() {
  const element = useRef<T>(null);
  const [width, setWidth] = useState(USUAL_WIDTH);
  useLayoutEffect(() => {
    // Out of sight it has none.
    const measure = () => setWidth((known) => element.current?.clientWidth || known);
    measure();
    if (!element.current || typeof ResizeObserver === 'undefined') return;
    const observer = new ResizeObserver(measure);
    observer.observe(element.current);
    // The last moment before the sheets are drawn. No observer tells of their width.
    const paper = matchMedia('print');
    const measureNow = () => flushSync(measure);
    paper.addEventListener('change', measureNow);
    return () => {
      observer.disconnect();
      paper.removeEventListener('change', measureNow);
    };
  }, []);
  return { element, width };
}
