import { useLayoutEffect, useRef, useState } from 'react';

const LEAST_PIXELS = 10;

/**
 * Texts shrink with their drawing. This draws them larger where they could no longer be read on the screen. `width` is
 * the drawing's own width; `size` gives the size at which a text has to be drawn.
 */
export function useTextSize(width: number) {
  const svg = useRef<SVGSVGElement>(null);
  const [least, setLeast] = useState(0);
  useLayoutEffect(() => {
    if (!svg.current || typeof ResizeObserver === 'undefined') return;
    const observer = new ResizeObserver(([entry]) => {
      const shown = entry?.contentRect.width ?? 0;
      if (shown > 0) setLeast((LEAST_PIXELS * width) / shown);
    });
    observer.observe(svg.current);
    return () => observer.disconnect();
  }, [width]);
  return { svg, size: (drawn: number) => Math.max(drawn, least) };
}
