import { useRef } from 'react';
import { momentOf } from './momentOf';

/**
 * A touch counts when the finger leaves the glass, also after a long press or a sideways slip of a gloved thumb, for
 * which browsers send no click, and while another finger rests on the glass. Fingers that were down together are one
 * tap. Scrolling cancels it. Everything else counts by its click. The callback takes the clock's reading at the tap.
 */
export function useTap(onTap: (now: number) => void) {
  const counted = useRef(false);
  const fingers = useRef(new Set<number>());
  return {
    onPointerDown: ({ pointerId }: React.PointerEvent) => {
      counted.current = false;
      fingers.current.add(pointerId);
    },
    onPointerUp: (event: React.PointerEvent) => {
      if (event.pointerType !== 'touch' || !fingers.current.has(event.pointerId)) return;
      fingers.current.clear();
      counted.current = true;
      onTap(momentOf(event));
    },
    onClick: (event: React.MouseEvent) => {
      if (!counted.current || event.detail === 0) onTap(momentOf(event));
      counted.current = false;
    },
    onContextMenu: (event: React.MouseEvent) => event.preventDefault(),
    onKeyDown: (event: React.KeyboardEvent) => {
      if (event.repeat) event.preventDefault();
    },
  };
}
