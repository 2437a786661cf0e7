import type { ReactNode } from 'react';
import { type TextSize, useTextSize } from './useTextSize';

interface DrawingProps {
  /** What it shows, for assistive technology. */
  label: string;
  /** Left, top, width and height. */
  box: readonly [number, number, number, number];
  /** Pixels; without it the drawing fills its container. */
  maxWidth?: number;
  minWidth?: number;
  /** How far texts reach over the left and the lower edge; the drawing grows by that. */
  overhang?: (size: TextSize) => { before: number; below?: number };
  /** Gets the function that turns a text's size into the one it must be drawn at. */
  children: (size: TextSize) => ReactNode;
}

/** A vector drawing scaled to the width of its container. What reaches over its edges stays visible. */
export function Drawing({ label, box, maxWidth, minWidth, overhang, children }: DrawingProps) {
  const [left, top, width, height] = box;
  const { element, size } = useTextSize<SVGSVGElement>(width);
  const { before = 0, below = 0 } = overhang?.(size) ?? {};
  return (
    <svg
      ref={element}
      role="img"
      aria-label={label}
      viewBox={[left - before, top, width + before, height + below].join(' ')}
      className="block h-auto w-full select-none overflow-visible"
      style={{ maxWidth, minWidth }}
    >
      {children(size)}
    </svg>
  );
}
