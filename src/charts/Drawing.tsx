import type { ReactNode } from 'react';
import { useTextSize } from './useTextSize';

interface DrawingProps {
  /** What it shows, for assistive technology. */
  label: string;
  /** Left, top, width and height. */
  box: readonly [number, number, number, number];
  /** Pixels; without it the drawing fills its container. */
  maxWidth?: number;
  minWidth?: number;
  /** Gets the function that turns a text's size into the one it must be drawn at. */
  children: (size: (drawn: number) => number) => ReactNode;
}

/** A vector drawing scaled to the width of its container. What reaches over its edges stays visible. */
export function Drawing({ label, box, maxWidth, minWidth, children }: DrawingProps) {
  const { svg, size } = useTextSize(box[2]);
  return (
    <svg
      ref={svg}
      role="img"
      aria-label={label}
      viewBox={box.join(' ')}
      className="block h-auto w-full select-none overflow-visible"
      style={{ maxWidth, minWidth }}
    >
      {children(size)}
    </svg>
  );
}
