import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { openLayer } from './layers';
import { useFocusTrap } from './useFocusTrap';

interface DialogProps {
  /** The name that assistive technology reads. */
  label: string;
  onClose: () => void;
  children: ReactNode;
  className?: string;
  /** Classes of the layer behind the dialog, to raise or blur it. */
  backdropClassName?: string;
  closeOnEscape?: boolean;
  closeOnBackdrop?: boolean;
}

/**
 * A modal dialog: centred on wide screens, on the bottom edge on phones. Mount it to open it; it takes the focus and
 * gives it back. It closes on Escape, on Back and on a press that both began and ended on its backdrop, but not on the
 * second half of a double tap on the button that opened it.
 */
export function Dialog({
  label,
  onClose,
  children,
  className = '',
  backdropClassName = 'z-50',
  closeOnEscape = true,
  closeOnBackdrop = true,
}: DialogProps) {
  const trap = useFocusTrap();
  const pressBegan = useRef<EventTarget | null>(null);
  useScrollLock();
  // Also where it stays open: neither must reach what lies behind.
  useEscape(
    () => closeOnEscape && onClose(),
    true,
    () => closeOnBackdrop && onClose(),
  );

  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: the backdrop only adds a second way to close
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape is the keyboard's way
    <div
      className={`fixed inset-0 flex items-end justify-center bg-black/60 sm:items-center sm:p-4 ${backdropClassName}`}
      onPointerDown={(event) => {
        pressBegan.current = event.target;
      }}
      onClick={(event) => {
        const onBackdrop = event.target === event.currentTarget && pressBegan.current === event.target;
        if (closeOnBackdrop && onBackdrop && event.detail < 2) onClose();
      }}
    >
      <div
        ref={trap}
        role="dialog"
        aria-modal="true"
        aria-label={label}
        className={`card max-h-[92dvh] w-full max-w-lg overflow-y-auto rounded-b-none p-4 pb-[max(--spacing(4),env(safe-area-inset-bottom))] sm:rounded-b-card sm:p-6 ${className}`}
      >
        {children}
      </div>
    </div>,
    document.body,
  );
}

let locks = 0;

/** The page behind stands still while this component is mounted. */
export function useScrollLock() {
  useEffect(() => {
    const { style } = document.body;
    if (locks++ === 0) {
      // Where the scroll bar takes room of its own, that room stays free, so that the page doesn't jump aside.
      style.paddingRight = `${window.innerWidth - document.documentElement.clientWidth}px`;
      style.overflow = 'hidden';
    }
    return () => {
      if (--locks > 0) return;
      style.paddingRight = '';
      style.overflow = '';
    };
  }, []);
}

/** Calls back on Escape and on Back; of several open layers only the one opened last hears them. */
export function useEscape(onEscape: () => void, active = true, onBack = onEscape) {
  const latest = useRef({ onEscape, onBack });
  latest.current = { onEscape, onBack };
  // As soon as it is seen: Back may come in the same moment.
  useLayoutEffect(() => (active ? openLayer(latest) : undefined), [active]);
}
