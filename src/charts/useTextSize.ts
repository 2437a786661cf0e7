import { useLayoutEffect, useRef, useState } from 'react';
import { clampNumber } from '../lib/text';

const LARGEST_FACTOR = 1.6;

/**
 * Texts shrink with their drawing. On a narrow screen this makes them larger within it, so that they can still be read.
 * `width` is the drawing's own width; `size` gives the size at which a text has to be drawn.
 */
export function useTextSize(width: number) {
  const svg = useRef<SVGSVGElement>(null);
  const [factor, setFactor] = useState(1);
  useLayoutEffect(() => {
    if (!svg.current || typeof ResizeObserver === 'undefined') return;
    const observer = new ResizeObserver(([entry]) => {
      const shown = entry?.contentRect.width ?? 0;
      if (shown > 0) setFactor(clampNumber(width / shown, 1, LARGEST_FACTOR));
    });
    observer.observe(svg.current);
    return () => observer.disconnect();
  }, [width]);
  return { svg, size: (drawn: number) => drawn * factor };
}
