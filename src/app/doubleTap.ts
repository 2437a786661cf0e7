const CONTROLS = 'button, a, input, select, textarea';

/**
 * A double tap is one press: where its first half took away what it pressed, a button of a form or a whole page, or
 * scrolled it away, the second half must not press what has come into that place; nor may it close again what the first one
 * has opened. What times each tap, like the recorder after GO, decides for itself which one counts.
 */
export function holdSecondHalves(): void {
  let pressed: Element | undefined;
  let place = { x: 0, y: 0 };
  const hasLeft = ({ left, right, top, bottom }: DOMRect) =>
    place.x < left || place.x > right || place.y < top || place.y > bottom;
  const hold = (event: MouseEvent) => {
    const target = event.target as Element;
    // A panel that slides out stays in the document, but is inert.
    const isTakenAway =
      pressed &&
      !pressed.contains(target) &&
      (!pressed.isConnected || pressed.closest('[inert]') || hasLeft(pressed.getBoundingClientRect()));
    const isUndone = pressed?.matches('[aria-expanded]') && pressed.contains(target);
    const isHeld = event.detail > 1 && (isTakenAway || isUndone) && !target.closest('[data-times-taps]');
    if (event.type === 'click') {
      // A press on a label arrives a second time, from its field.
      pressed = target.closest('label') ?? target.closest(CONTROLS) ?? target;
      place = { x: event.clientX, y: event.clientY };
    }
    if (!isHeld) return;
    event.preventDefault();
    event.stopPropagation();
  };
  // Else a field would take the focus before the click.
  document.addEventListener('mousedown', hold, true);
  document.addEventListener('click', hold, true);
}
