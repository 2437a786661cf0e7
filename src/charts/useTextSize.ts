import { useLayoutEffect, useRef, useState } from 'react';

const LEAST_PIXELS = 10;

export type TextSize = (drawn: number) => number;

/**
 * Texts shrink with their drawing. This draws them larger where they could no longer be read on the screen. `width` is
 * the drawing's own width, which fills the element; `size` gives the size at which a text has to be drawn.
 */
export function useTextSize<T extends Element>(width: number) {
  const element = useRef<T>(null);
  const [least, setLeast] = useState(0);
  useLayoutEffect(() => {
    if (!element.current || typeof ResizeObserver === 'undefined') return;
    const observer = new ResizeObserver(([entry]) => {
      const shown = entry?.contentRect.width ?? 0;
      if (shown > 0) setLeast((LEAST_PIXELS * width) / shown);
    });
    observer.observe(element.current);
    return () => observer.disconnect();
  }, [width]);
  const size: TextSize = (drawn) => Math.max(drawn, least);
  return { element, size };
}
