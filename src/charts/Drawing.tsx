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

/** What a part of a drawing on paper shows again of the one before it, so that every text is whole in one of them. */
const SHOWN_AGAIN = 100;

/** A vector drawing made for the width of its place. Nothing in it is scaled, so its letters have one size on every screen. */
export function Drawing({ label, draw }: DrawingProps) {
  const { element, width: place, isPaper } = useWidth();
  const { width = place, height, content } = draw(place);
  // Sums of fractions miss the place by a hair.
  const isWide = width > place + 0.5;
  const part = (from: number, shown: number) => (
    <svg
      key={from}
      role="img"
      aria-label={label}
      viewBox={`${from} 0 ${shown} ${height}`}
      className={`mx-auto block h-auto select-none print:max-h-128 print:max-w-full ${isWide && isPaper ? 'overflow-hidden' : 'overflow-visible'}`}
      style={{ width: `${(shown / place) * 100}%` }}
    >
      {content}
    </svg>
  );
  const step = place - SHOWN_AGAIN;
  const parts = Math.ceil((width - SHOWN_AGAIN) / step);
  return (
    <div ref={element} className="mt-4 w-full">
      {!isWide && part(0, width)}
      {/* Paper doesn't scroll: the rest goes below. */}
      {isWide && isPaper && Array.from({ length: parts }, (_, i) => part(i * step, place))}
      {isWide && !isPaper && (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it sideways
        <div ref={softEdge} className="scroll-x" tabIndex={0}>
          {part(0, width)}
        </div>
      )}
    </div>
  );
}

/** From pixels to the units of a dial, which is 300 of them wide. */
export const UNITS = 300 / 250;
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
