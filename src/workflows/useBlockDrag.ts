import { type KeyboardEvent, type MouseEvent, type PointerEvent, type RefObject, useEffect, useRef, useState } from 'react';
import { triggerHaptic } from '../ui/haptics';
import { clampToCanvas, edgePull, type Point } from './canvasGeometry';

interface Drag {
  id: number;
  /** A finger first has to rest on the card: until then it may be a swipe. */
  picked: boolean;
  pointerId: number;
  /** Where the block stands now. */
  at: Point;
  pressed: Point;
  pointer: Point;
  /** From the centre of the block to the place where it is held, in pixels. */
  hold: Point;
  /** Far enough to be more than a tap. */
  moved: boolean;
}

/** Fingers tremble: a press that moves less is a tap and must not scroll the canvas away under a button. */
const TAP_RADIUS = 8;
const HOLD_MS = 250;
const PAGE_EDGE = 56;
/** How far one press of an arrow key moves a block, in pixels. */
const KEY_STEP = 20;
const ARROWS: Partial<Record<string, Point>> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

/**
 * Lets blocks be dragged over the surface, whose parent scrolls along at its edges: by a mouse at once, by a finger after
 * a short hold, since a swipe scrolls, and by the arrow keys. `onMove` hears every step, `onDrop` only where the block was let
 * go; neither hears of a press alone.
 */
export function useBlockDrag(
  surface: RefObject<HTMLElement | null>,
  onMove: (id: number, at: Point) => void,
  onDrop: (id: number, at: Point) => void,
) {
  const drag = useRef<Drag | null>(null);
  const clickFollows = useRef(false);
  /** The block that the arrow keys move, until they are let go. */
  const pushed = useRef<{ id: number; at: Point } | null>(null);
  const [dragged, setDragged] = useState<{ id: number; byTouch: boolean } | null>(null);

  // Once a finger holds a card, its moves must not scroll. Only a listener that may do so is asked.
  useEffect(() => {
    const element = surface.current;
    const stay = (event: Event) => drag.current?.picked && event.cancelable && event.preventDefault();
    element?.addEventListener('touchmove', stay, { passive: false });
    element?.addEventListener('contextmenu', stay);
    return () => {
      element?.removeEventListener('touchmove', stay);
      element?.removeEventListener('contextmenu', stay);
    };
  }, [surface]);

  const follow = () => {
    const rect = surface.current?.getBoundingClientRect();
    const held = drag.current;
    if (!held || !rect) return;
    held.at = clampToCanvas({
      x: (held.pointer.x - rect.left - held.hold.x) / rect.width,
      y: (held.pointer.y - rect.top - held.hold.y) / rect.height,
    });
    onMove(held.id, held.at);
  };

  const scrollAlong = () => {
    const frame = surface.current?.parentElement;
    if (!drag.current || !frame) return;
    const rect = frame.getBoundingClientRect();
    const { pointer } = drag.current;
    const dx = edgePull(pointer.x, rect.left, rect.right);
    // The page's own bars lie over its upper and lower edge.
    const [top, bottom] = [PAGE_EDGE, window.innerHeight - PAGE_EDGE];
    const dy = edgePull(pointer.y, rect.top < top ? top : -Infinity, rect.bottom > bottom ? bottom : Infinity);
    if (dx !== 0 || dy !== 0) {
      frame.scrollBy(dx, 0);
      window.scrollBy(0, dy);
      follow();
    }
    requestAnimationFrame(scrollAlong);
  };

  const start = (event: PointerEvent, id: number, at: Point) => {
    const rect = surface.current?.getBoundingClientRect();
    if (!rect || event.button !== 0 || drag.current) return;
    const pointer = { x: event.clientX, y: event.clientY };
    const hold = { x: pointer.x - rect.left - at.x * rect.width, y: pointer.y - rect.top - at.y * rect.height };
    const byTouch = event.pointerType === 'touch';
    const held = { id, picked: false, pointerId: event.pointerId, at, pressed: pointer, pointer, hold, moved: false };
    const pickUp = () => {
      if (drag.current !== held) return;
      held.picked = true;
      setDragged({ id, byTouch });
      if (byTouch) triggerHaptic('medium');
    };
    drag.current = held;
    clickFollows.current = false;
    if (byTouch) setTimeout(pickUp, HOLD_MS);
    else {
      pickUp();
      // Captured by a parent, the press would never become a click on the card's buttons.
      (event.target as Element).setPointerCapture(event.pointerId);
    }
  };

  const move = (event: PointerEvent) => {
    const held = drag.current;
    if (held?.pointerId !== event.pointerId) return;
    const pointer = { x: event.clientX, y: event.clientY };
    const isFar = Math.hypot(pointer.x - held.pressed.x, pointer.y - held.pressed.y) > TAP_RADIUS;
    if (!held.picked) {
      if (isFar) drag.current = null;
      return;
    }
    if (!held.moved && isFar) {
      held.moved = true;
      requestAnimationFrame(scrollAlong);
    }
    held.pointer = pointer;
    if (held.moved) follow();
  };

  const drop = (event: PointerEvent) => {
    const held = drag.current;
    if (held?.pointerId !== event.pointerId) return;
    drag.current = null;
    clickFollows.current = held.moved && event.pointerType === 'mouse' && event.type === 'pointerup';
    setDragged(null);
    if (held.moved) onDrop(held.id, held.at);
  };

  const push = (event: KeyboardEvent<HTMLElement>, id: number, at: Point) => {
    const rect = surface.current?.getBoundingClientRect();
    const arrow = ARROWS[event.key];
    if (!rect || !arrow || event.altKey || event.ctrlKey || event.metaKey || drag.current) return;
    event.preventDefault();
    const from = pushed.current?.at ?? at;
    const to = { x: from.x + (arrow.x * KEY_STEP) / rect.width, y: from.y + (arrow.y * KEY_STEP) / rect.height };
    pushed.current = { id, at: clampToCanvas(to) };
    onMove(id, pushed.current.at);
    const card = event.currentTarget;
    requestAnimationFrame(() => card.scrollIntoView({ block: 'nearest', inline: 'nearest' }));
  };

  const release = () => {
    const held = pushed.current;
    pushed.current = null;
    if (held) onDrop(held.id, held.at);
  };

  /** A mouse ends its drag with a click, which is no press on the button by which the card was held. */
  const dropClick = (event: MouseEvent) => {
    if (clickFollows.current) event.stopPropagation();
    clickFollows.current = false;
  };

  return {
    dragged,
    start,
    dropClick,
    push,
    release,
    surfaceHandlers: { onPointerMove: move, onPointerUp: drop, onPointerCancel: drop, onPointerLeave: drop },
  };
}
