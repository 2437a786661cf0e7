import { useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';

/** While nothing is measured yet, and at most on paper, which is narrower than a window and can't be measured. */
const USUAL_WIDTH = 600;

/** The width of an element in pixels. */
export function useWidth<T extends Element>() {
  const element = useRef<T>(null);
  const [width, setWidth] = useState(USUAL_WIDTH);
  useLayoutEffect(() => {
    // Out of sight it has none.
    const measure = () => setWidth((known) => element.current?.clientWidth || known);
    const fitPaper = () => flushSync(() => setWidth((known) => Math.min(known, USUAL_WIDTH)));
    measure();
    const observer = typeof ResizeObserver === 'undefined' ? undefined : new ResizeObserver(measure);
    if (element.current) observer?.observe(element.current);
    addEventListener('beforeprint', fitPaper);
    addEventListener('afterprint', measure);
    return () => {
      observer?.disconnect();
      removeEventListener('beforeprint', fitPaper);
      removeEventListener('afterprint', measure);
    };
  }, []);
  return { element, width };
}
