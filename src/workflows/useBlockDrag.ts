import { type MouseEvent, type PointerEvent, type RefObject, useRef, useState } from 'react';
import { clampToCanvas, edgePull, type Point } from './canvasGeometry';

interface Drag {
  id: number;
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

/**
 * Lets blocks be dragged over the surface, whose parent scrolls along at its edges. `onMove` hears every step,
 * `onDrop` only where the block was let go.
 */
export function useBlockDrag(
  surface: RefObject<HTMLElement | null>,
  onMove: (id: number, at: Point) => void,
  onDrop: (id: number, at: Point) => void,
) {
  const drag = useRef<Drag | null>(null);
  const clickFollows = useRef(false);
  const [draggedId, setDraggedId] = useState<number | null>(null);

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
    const dy = edgePull(pointer.y, rect.top, rect.bottom);
    if (dx !== 0 || dy !== 0) {
      frame.scrollBy(dx, dy);
      follow();
    }
    requestAnimationFrame(scrollAlong);
  };

  const start = (event: PointerEvent, id: number, at: Point) => {
    const rect = surface.current?.getBoundingClientRect();
    if (!rect || event.button !== 0 || drag.current) return;
    const pointer = { x: event.clientX, y: event.clientY };
    const hold = { x: pointer.x - rect.left - at.x * rect.width, y: pointer.y - rect.top - at.y * rect.height };
    drag.current = { id, pointerId: event.pointerId, at, pressed: pointer, pointer, hold, moved: false };
    clickFollows.current = false;
    setDraggedId(id);
    // Captured by a parent, the press would never become a click on the card's buttons.
    (event.target as Element).setPointerCapture(event.pointerId);
  };

  const move = (event: PointerEvent) => {
    const held = drag.current;
    if (held?.pointerId !== event.pointerId) return;
    const pointer = { x: event.clientX, y: event.clientY };
    if (!held.moved && Math.hypot(pointer.x - held.pressed.x, pointer.y - held.pressed.y) > TAP_RADIUS) {
      held.moved = true;
      requestAnimationFrame(scrollAlong);
    }
    held.pointer = pointer;
    follow();
  };

  const drop = (event: PointerEvent) => {
    const held = drag.current;
    if (held?.pointerId !== event.pointerId) return;
    drag.current = null;
    clickFollows.current = held.moved && event.pointerType === 'mouse' && event.type === 'pointerup';
    setDraggedId(null);
    onDrop(held.id, held.at);
  };

  /** A mouse ends its drag with a click, which is no press on the button by which the card was held. */
  const dropClick = (event: MouseEvent) => {
    if (clickFollows.current) event.stopPropagation();
    clickFollows.current = false;
  };

  return {
    draggedId,
    start,
    dropClick,
    surfaceHandlers: { onPointerMove: move, onPointerUp: drop, onPointerCancel: drop, onPointerLeave: drop },
  };
}
