import { useLayoutEffect } from 'react';
import { useLocation, useNavigationType } from 'react-router';
import { keptParts } from '../lib/keptParts';

/** By history entry and by address: how far the page was scrolled down. */
const positions = new Map<string, number>();

/** Every page starts at its top; going back leads to the place that was left, and so does every way to one that lived on. */
export function useScrollPosition() {
  const { key, pathname } = useLocation();
  const navigation = useNavigationType();

  // biome-ignore lint/correctness/useExhaustiveDependencies: another page scrolls, not another entry for the same one
  useLayoutEffect(() => {
    if (navigation === 'POP') return holdAt(positions.get(key) ?? 0);
    const isKept = keptParts().some(({ path }) => path === pathname);
    window.scrollTo(0, (isKept && positions.get(pathname)) || 0);
  }, [pathname]);

  // As early as the other one: what the change of page does to the position belongs to the new page.
  useLayoutEffect(() => {
    const remember = () => positions.set(key, window.scrollY).set(pathname, window.scrollY);
    window.addEventListener('scroll', remember, { passive: true });
    return () => window.removeEventListener('scroll', remember);
  }, [key, pathname]);
}

const INPUTS = ['pointerdown', 'wheel', 'keydown'];

/** A page grows while its records arrive, also above this place. So it is held there until somebody does something. */
function holdAt(position: number): (() => void) | undefined {
  if (position === 0) return;
  const growth = new ResizeObserver(() => window.scrollTo(0, position));
  const release = () => {
    growth.disconnect();
    for (const input of INPUTS) window.removeEventListener(input, release);
  };
  for (const input of INPUTS) window.addEventListener(input, release, { passive: true });
  growth.observe(document.body);
  return release;
}
