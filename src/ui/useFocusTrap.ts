import { useEffect, useRef } from 'react';

const FOCUSABLE_SELECTOR =
  'a[href], button:not([disabled]), input:not([disabled]), textarea:not([disabled]), select:not([disabled]), [tabindex]:not([tabindex="-1"])';

export function focusableIn(element: HTMLElement): HTMLElement[] {
  return [...element.querySelectorAll<HTMLElement>(FOCUSABLE_SELECTOR)];
}

/** Lets Tab go round inside the element until the returned function is called. */
export function keepTabInside(element: HTMLElement): () => void {
  const keepInside = (event: KeyboardEvent) => {
    if (event.key !== 'Tab') return;
    const elements = focusableIn(element);
    const first = elements[0];
    const last = elements.at(-1);
    if (event.shiftKey && document.activeElement === first) {
      event.preventDefault();
      last?.focus();
    } else if (!event.shiftKey && document.activeElement === last) {
      event.preventDefault();
      first?.focus();
    }
  };
  element.addEventListener('keydown', keepInside);
  return () => element.removeEventListener('keydown', keepInside);
}

/**
 * Keeps the keyboard focus inside the element that gets the reference, from its mounting to its unmounting, and then
 * gives it back. The element must be there when the calling component mounts.
 */
export function useFocusTrap<T extends HTMLElement = HTMLDivElement>() {
  const container = useRef<T>(null);
  useEffect(() => {
    const element = container.current;
    if (!element) return;
    const returnTo = document.activeElement;
    focusableIn(element)[0]?.focus();
    const release = keepTabInside(element);
    return () => {
      release();
      if (returnTo instanceof HTMLElement) returnTo.focus();
    };
  }, []);
  return container;
}
