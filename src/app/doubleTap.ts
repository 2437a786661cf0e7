const CONTROLS = 'button, a, input, select, textarea, label';

/**
 * A double tap is one press: where its first half took away what it pressed, a button of a form or a whole page, the
 * second half must not press what has come into that place. What times each tap, like the recorder after GO, decides for
 * itself which one counts.
 */
export function holdSecondHalves(): void {
  let pressed: Element | undefined;
  const hold = (event: MouseEvent) => {
    const target = event.target as Element;
    // A panel that slides out stays in the document, but is inert.
    const isTakenAway = pressed && (!pressed.isConnected || pressed.closest('[inert]'));
    const isHeld = event.detail > 1 && isTakenAway && !target.closest('[data-times-taps]');
    pressed = target.closest(CONTROLS) ?? target;
    if (!isHeld) return;
    event.preventDefault();
    event.stopPropagation();
  };
  document.addEventListener('click', hold, true);
}
