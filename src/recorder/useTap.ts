import { useLayoutEffect, useRef } from 'react';
import { noteTapWithoutClick, onFirstTap } from '../ui/onFirstTap';
import { readClock } from './clock';
import { LAP_DEBOUNCE_MS } from './machine';
import { momentOf } from './momentOf';

/** How far a thumb in a glove slips while it taps. */
const SLIP_PX = 48;

const hasStrayed = (from: React.Touch, to: React.Touch) =>
  Math.hypot(to.screenX - from.screenX, to.screenY - from.screenY) > SLIP_PX;

/**
 * Tells whether a tap was meant for the button. Where its page has just come back into sight, it is the second half of a
 * double tap on the way there.
 */
function useMeantTaps() {
  const leftAt = useRef(Number.POSITIVE_INFINITY);
  const returnedAt = useRef(Number.NEGATIVE_INFINITY);
  useLayoutEffect(() => {
    // Nobody leaves and returns faster.
    if (readClock() - leftAt.current > LAP_DEBOUNCE_MS) returnedAt.current = readClock();
    return () => {
      leftAt.current = readClock();
    };
  }, []);
  return (now: number) => now - returnedAt.current > LAP_DEBOUNCE_MS;
}

/**
 * A touch counts when the finger leaves the glass, also after a long press or a slip of a gloved thumb, for which browsers
 * send no click, and while another finger rests on the glass. Fingers that were down together are one tap. What the browser
 * took for scrolling or zooming is a tap as long as the finger stays near the place where it touched. Everything else
 * counts by its click. The callback takes the clock's reading at the tap.
 */
export function useTap(onTap: (now: number) => void, prefersClick = false) {
  const isMeant = useMeantTaps();
  const take = (event: { timeStamp: number }) => {
    const now = momentOf(event);
    if (isMeant(now)) onTap(now);
  };
  const counted = useRef(false);
  /** The finger has rested on the glass for so long that no click may follow. */
  const rested = useRef(false);
  /** The browser scrolls or zooms with the fingers that are down. */
  const panning = useRef(false);
  /** How far the page was scrolled down when the first of them touched. */
  const scrolled = useRef(0);
  /** Where the fingers touched that may still tap. */
  const fingers = useRef(new Map<number, React.Touch>());

  const dropStrays = ({ changedTouches }: React.TouchEvent) => {
    const strayed = Array.from(changedTouches).some((touch) => {
      const from = fingers.current.get(touch.identifier);
      return from && hasStrayed(from, touch);
    });
    // Those beside it held the page while it was moved.
    if (strayed && panning.current) fingers.current.clear();
  };
  const lift = (event: React.TouchEvent) => {
    dropStrays(event);
    if (!Array.from(event.changedTouches).some(({ identifier }) => fingers.current.has(identifier))) return;
    fingers.current.clear();
    if (prefersClick) {
      if (!panning.current && !rested.current) return;
      noteTapWithoutClick(event);
    }
    counted.current = true;
    take(event);
    // Slip by slip the page would carry the button away from under the thumb.
    if (panning.current) window.scrollTo(window.scrollX, scrolled.current);
  };

  return {
    onPointerDown: () => {
      counted.current = false;
      if (fingers.current.size > 0) return;
      panning.current = false;
      rested.current = false;
      scrolled.current = window.scrollY;
    },
    onPointerCancel: () => {
      panning.current = true;
    },
    onTouchStart: ({ changedTouches }: React.TouchEvent) => {
      for (const touch of Array.from(changedTouches)) fingers.current.set(touch.identifier, touch);
    },
    onTouchMove: dropStrays,
    onTouchEnd: lift,
    onTouchCancel: lift,
    onClick: (event: React.MouseEvent) => {
      if (!counted.current || event.detail === 0) take(event);
      counted.current = false;
    },
    // Only who comes by keyboard taps with it. A field that was being typed into is left all the same.
    onMouseDown: (event: React.MouseEvent) => {
      event.preventDefault();
      if (document.activeElement !== event.currentTarget) (document.activeElement as HTMLElement | null)?.blur();
    },
    onContextMenu: (event: React.MouseEvent) => {
      event.preventDefault();
      rested.current = true;
    },
  };
}

/**
 * For the button that ends what is being timed, and so gives its place to another one. It counts by its click, which tells
 * the second half of a double tap, and as the finger leaves the glass only where no click follows.
 */
export function useStop(onStop: (now: number) => void) {
  const tap = useTap(onStop, true);
  return { ...tap, onClick: onFirstTap(tap.onClick) };
}
