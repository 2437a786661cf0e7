import { useRef } from 'react';
import { keepFocus } from './keepFocus';
import { onFirstTap } from './onFirstTap';
import { useDismiss } from './useDismiss';

/**
 * Lies behind an open menu beside which stands what a stray press would start, a recorder say: a press there closes the
 * menu and does nothing else. So do Escape and Back, and a focus that leaves the element in which both stand.
 */
export function MenuBackdrop({ className, onClose }: { className: string; onClose: () => void }) {
  const around = useRef<HTMLElement>(null);
  useDismiss(around, true, onClose);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape and the menu's own button serve the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape and the menu's own button serve the keyboard
    <div
      ref={(backdrop) => {
        around.current = backdrop?.parentElement ?? null;
      }}
      className={`fixed inset-0 ${className}`}
      onClick={onFirstTap(onClose)}
      {...keepFocus}
    />
  );
}
