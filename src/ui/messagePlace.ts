import { focusPressed, lastPress } from './lastPress';
import { focusableIn } from './useFocusTrap';

type Area = Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>;

const THUMB_PX = 24;

/** What was just pressed, and may be pressed again, the field or button that has the focus and the surface that takes laps. */
function areasToKeepFree(messages: Element): Area[] {
  const { control, point } = lastPress();
  const focused = document.activeElement?.closest('input, textarea, button, a');
  const areas: Area[] = [control, focused, document.querySelector('[data-times-taps]')].flatMap((element) =>
    element?.isConnected && !messages.contains(element) ? [element.getBoundingClientRect()] : [],
  );
  // Where the pressed row has gone, the next one has moved up under the thumb.
  if (point) {
    const { x, y } = point;
    areas.push({ left: x - THUMB_PX, right: x + THUMB_PX, top: y - THUMB_PX, bottom: y + THUMB_PX });
  }
  return areas;
}

const overlap = (a: Area, b: Area) => a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;

/**
 * Keeps the messages on the lower edge of the window, or on the upper one where they would be in the way: now, and whenever
 * the keyboard reaches something that they cover, until the returned function is called.
 */
export function keepOutOfTheWay(messages: HTMLElement): () => void {
  const makeWay = () => {
    const place = messages.getBoundingClientRect();
    if (!areasToKeepFree(messages).some((area) => overlap(area, place))) return;
    messages.dataset.edge = messages.dataset.edge === 'top' ? 'bottom' : 'top';
  };
  const follow = ({ target }: FocusEvent) => {
    if (target instanceof Element && target.matches(':focus-visible') && !messages.contains(target)) makeWay();
  };
  messages.dataset.edge = 'bottom';
  makeWay();
  document.addEventListener('focusin', follow);
  return () => document.removeEventListener('focusin', follow);
}

/**
 * Who pressed a key finds what the message offers right there: it takes the focus. Tab leads on to where the focus was,
 * or to what has taken that place, and so does the end of the message, which the returned function tells.
 */
export function detourFocus(message: HTMLElement): () => void {
  const press = lastPress();
  const isLeftAlone = document.activeElement === press.control || document.activeElement === document.body;
  if (!press.control || press.point || !isLeftAlone) return () => {};
  const stops = focusableIn(message);
  const leave = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || document.activeElement !== (event.shiftKey ? stops[0] : stops.at(-1))) return;
    if (focusPressed(press)) event.preventDefault();
  };
  message.addEventListener('keydown', leave);
  stops[0]?.focus();
  // With the focus it is read as the description of that button.
  message.ariaLive = 'off';
  return () => {
    message.removeEventListener('keydown', leave);
    if (message.contains(document.activeElement)) focusPressed(press);
  };
}
