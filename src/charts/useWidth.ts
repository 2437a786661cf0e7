import { useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';

/** While nothing is measured yet. */
const USUAL_WIDTH = 600;

/** Paper is narrower than most windows. How wide it is nobody tells before its sheets are counted. */
const onPaper = (width: number) => Math.max(width * 0.8, 380);

/** The width of an element in pixels; about that on paper while the page is printed. */
export function useWidth() {
  const element = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(USUAL_WIDTH);
  const [isPaper, setIsPaper] = useState(false);
  useLayoutEffect(() => {
    // Out of sight it has none.
    const measure = () => setWidth((known) => element.current?.clientWidth || known);
    measure();
    if (!element.current || typeof ResizeObserver === 'undefined') return;
    const observer = new ResizeObserver(measure);
    observer.observe(element.current);
    const takePaper = () => flushSync(() => setIsPaper(true));
    const takeScreen = () => setIsPaper(false);
    addEventListener('beforeprint', takePaper);
    addEventListener('afterprint', takeScreen);
    return () => {
      observer.disconnect();
      removeEventListener('beforeprint', takePaper);
      removeEventListener('afterprint', takeScreen);
    };
  }, []);
  return { element, width: isPaper ? onPaper(width) : width, isPaper };
}
