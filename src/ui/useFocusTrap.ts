import { useEffect, useLayoutEffect, useRef } from 'react';

const FOCUSABLE_SELECTOR =
  'a[href], button:not([disabled]), input:not([disabled]), textarea:not([disabled]), select:not([disabled]), [tabindex]:not([tabindex="-1"])';

export function focusableIn(element: Element): HTMLElement[] {
  return [...element.querySelectorAll<HTMLElement>(FOCUSABLE_SELECTOR)];
}

/** Takes the focus into the element and lets Tab go round in it. The returned function gives it back to where it was. */
export function trapFocus(element: HTMLElement): () => void {
  const returnTo = document.activeElement;
  focusableIn(element)[0]?.focus();
  const openUp = shutOutside(element);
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
  return () => {
    element.removeEventListener('keydown', keepInside);
    openUp();
    if (returnTo instanceof HTMLElement) returnTo.focus();
  };
}

/** Messages go on speaking, and what assistive technology passes over, like the backdrop, can still be pressed. */
const STAYS_OPEN = '[inert], [aria-hidden="true"], [role="status"]';

/** Makes everything inert that stands beside the element, or beside what that stands in. */
function shutOutside(element: HTMLElement): () => void {
  const shut: Element[] = [];
  for (let inner: Element = element; inner !== document.body && inner.parentElement; inner = inner.parentElement) {
    for (const other of inner.parentElement.children) {
      const isShown = getComputedStyle(other).display !== 'none';
      if (other !== inner && isShown && !other.matches(STAYS_OPEN)) shut.push(other);
    }
  }
  for (const other of shut) other.setAttribute('inert', '');
  return () => {
    for (const other of shut) other.removeAttribute('inert');
  };
}

/**
 * Keeps the keyboard focus inside the element that gets the reference, from its mounting to its unmounting, and then
 * gives it back. The element must be there when the calling component mounts.
 */
export function useFocusTrap() {
  const container = useRef<HTMLDivElement>(null);
  const release = useRef<() => void>(undefined);
  useEffect(() => {
    if (container.current) release.current = trapFocus(container.current);
  }, []);
  // At once: where what opened the element is gone, too, something else on the page is to take the focus.
  useLayoutEffect(() => () => release.current?.(), []);
  return container;
}
