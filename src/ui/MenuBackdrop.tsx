import { useEscape } from './Dialog';

/**
 * Lies behind an open menu beside which stands what a stray press would start, a recorder say: a press there closes the
 * menu and does nothing else. So do Escape and Back.
 */
export function MenuBackdrop({ className, onClose }: { className: string; onClose: () => void }) {
  useEscape(onClose);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape and the menu's own button serve the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape and the menu's own button serve the keyboard
    <div className={`fixed inset-0 ${className}`} onClick={onClose} />
  );
}
