/** A ref for what scrolls sideways: its right edge is shaded as long as something lies behind it. */
export function softEdge(scroller: HTMLElement | null): (() => void) | undefined {
  if (!scroller || typeof ResizeObserver === 'undefined') return;
  const look = () => {
    const hidden = scroller.scrollWidth - scroller.clientWidth - scroller.scrollLeft;
    scroller.toggleAttribute('data-goes-on', hidden > 1);
  };
  const sizes = new ResizeObserver(look);
  for (const element of [scroller, ...scroller.children]) sizes.observe(element);
  scroller.addEventListener('scroll', look, { passive: true });
  return () => {
    sizes.disconnect();
    scroller.removeEventListener('scroll', look);
  };
}
