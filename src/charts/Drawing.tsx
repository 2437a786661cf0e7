import type { ReactNode } from 'react';
import { useTextSize } from './useTextSize';

type TextSize = (drawn: number) => number;

interface DrawingProps {
  /** What it shows, for assistive technology. */
  label: string;
  /** Left, top, width and height. */
  box: readonly [number, number, number, number];
  /** Pixels; without it the drawing fills its container. */
  maxWidth?: number;
  minWidth?: number;
  /** How far texts reach over the left edge; the drawing grows by that. */
  textsBefore?: (size: TextSize) => number;
  /** Gets the function that turns a text's size into the one it must be drawn at. */
  children: (size: TextSize) => ReactNode;
}

/** A vector drawing scaled to the width of its container. What reaches over its edges stays visible. */
export function Drawing({ label, box, maxWidth, minWidth, textsBefore, children }: DrawingProps) {
  const [left, top, width, height] = box;
  const { svg, size } = useTextSize(width);
  const before = Math.max(0, textsBefore?.(size) ?? 0);
  return (
    <svg
      ref={svg}
      role="img"
      aria-label={label}
      viewBox={[left - before, top, width + before, height].join(' ')}
      className="block h-auto w-full select-none overflow-visible"
      style={{ maxWidth, minWidth }}
    >
      {children(size)}
    </svg>
  );
}
