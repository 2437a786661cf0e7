import type { ReactNode } from 'react';
import { softEdge } from '../ui/softEdge';
import { TEXT_SIZE } from './labelLayout';
import { useWidth } from './useWidth';

interface DrawingProps {
  /** What it shows, for assistive technology. */
  label: string;
  /** Lays it out in pixels for a place of this width. What has to be wider scrolls sideways. */
  draw: (place: number) => { width?: number; height: number; content: ReactNode };
}

/** A vector drawing made for the width of its place. Nothing in it is scaled, so its letters have one size on every screen. */
export function Drawing({ label, draw }: DrawingProps) {
  const { element, width: place } = useWidth<HTMLDivElement>();
  const { width = place, height, content } = draw(place);
  const drawing = (
    <svg
      role="img"
      aria-label={label}
      viewBox={`0 0 ${width} ${height}`}
      className="mx-auto block h-auto select-none overflow-visible"
      style={{ width: `${(width / place) * 100}%` }}
    >
      {content}
    </svg>
  );
  return (
    <div ref={element} className="mt-4 w-full">
      {width > place ? (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it sideways
        <div ref={softEdge} className="scroll-x" tabIndex={0}>
          {drawing}
        </div>
      ) : (
        drawing
      )}
    </div>
  );
}

/** From pixels to the units of a dial, which is 300 of them wide. */
const UNITS = 300 / 250;
export const DIAL_TEXT_SIZE = TEXT_SIZE * UNITS;

/** A drawing that is no larger for having more room. */
export function Dial({ label, height, children }: { label: string; height: number; children: ReactNode }) {
  return (
    <svg
      role="img"
      aria-label={label}
      viewBox={`0 0 300 ${height}`}
      className="block h-auto w-full max-w-[250px] select-none overflow-visible"
    >
      {children}
    </svg>
  );
}
