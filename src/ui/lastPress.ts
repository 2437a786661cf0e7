import { endKeyPresses } from './onFirstTap';
import { focusPlace, isGone, type Place, placeOf } from './place';

/** What was pressed last, by finger, mouse or key: messages about it keep out of its way. */
interface Press {
  /** Once that has gone, what got the focus in its place. */
  control: Element | null;
  place: Place;
  /** Where the finger was; absent for a key and for assistive technology. */
  point?: { x: number; y: number };
}

let press: Press = { control: null, place: [] };

export const lastPress = () => press;

/** Gives the focus to what was pressed, or to what has taken its place. Tells whether that took it. */
export function focusPressed({ control, place }: Press): boolean {
  if (control instanceof HTMLElement) control.focus();
  return (control !== null && control === document.activeElement) || focusPlace(place);
}

/** What is disabled for longer is not only busy. */
const BUSY_MS = 300;

/** From one sign of a barcode scanner to the next one, or to its Enter. No hand is as quick. */
const SCANNED_MS = 50;

/** Nobody has seen what got the focus, read it and pressed it by then. */
const DOUBLE_PRESS_MS = 500;

/** Whoever presses again because nothing seems to happen does so before. What comes later is a press of its own. */
const PATIENCE_MS = 1500;

const presses = (event: KeyboardEvent | undefined): event is KeyboardEvent => event?.key === 'Enter' || event?.key === ' ';
const isField = (target: EventTarget | null | undefined) => target instanceof Element && target.matches('input, textarea');

/**
 * Keeps track of presses until the returned function is called. And whoever works by key or by ear keeps the focus: where
 * what had it goes, it comes to what opened that, or to what has taken its place. After a press of a finger or the mouse
 * nothing gets it, so that a stray key presses nothing, and a tap of the recorder costs nothing.
 */
export function followPresses(): () => void {
  /** By form and dialog: the press before its first one. */
  const openers = new WeakMap<Element, Press>();
  let held: { control: Element; place: Place; busy?: ReturnType<typeof setTimeout> } | undefined;
  let isByKey = false;
  let lastKey: KeyboardEvent | undefined;
  let signAt = Number.NEGATIVE_INFINITY;
  let focusCameAt = Number.NEGATIVE_INFINITY;

  const release = () => {
    clearTimeout(held?.busy);
    held = undefined;
    losses.disconnect();
  };
  const noteOpener = (control: Element) => {
    const opened = control.closest('form, [role="dialog"]');
    if (opened && !openers.has(opened)) openers.set(opened, press);
  };
  const hold = (control: Element) => {
    release();
    noteOpener(control);
    held = { control, place: placeOf(control) };
    losses.observe(document.body, { childList: true, subtree: true, attributeFilter: ['disabled', 'hidden'] });
  };
  const isLost = () => document.activeElement?.matches('body, :disabled, [hidden] *') ?? true;
  const passOn = () => {
    if (!held || !isLost()) return;
    const { place } = held;
    release();
    const gone = place.filter(({ element }) => isGone(element));
    const opener = gone.map(({ element }) => openers.get(element)).findLast((found) => found !== undefined);
    const isPassedOn = (opener && focusPressed(opener)) || focusPlace(place);
    if (isPassedOn && !press.control?.isConnected) press = { ...press, control: document.activeElement };
  };
  const losses = new MutationObserver(() => {
    if (!held || !isLost()) return;
    const { control } = held;
    // A field that was tapped and then left: a phone has put its keyboard away.
    if (press.point && isField(control) && control.isConnected) release();
    else if (isGone(control)) passOn();
    else if (control.matches(':disabled')) held.busy ??= setTimeout(passOn, BUSY_MS);
    else if (control instanceof HTMLElement) control.focus();
  });

  const notePress = ({ target }: Event, point?: Press['point']) => {
    const control = (target as Element).closest('button, a, input, select, textarea');
    if (control) noteOpener(control);
    const timesTaps = control?.matches('[data-times-taps]');
    if (timesTaps && !point) return;
    press = { control, place: control && !timesTaps ? placeOf(control) : [], point };
  };
  const followPointer = (event: PointerEvent) => {
    isByKey = false;
    lastKey = undefined;
    release();
    notePress(event, { x: event.clientX, y: event.clientY });
  };
  /** The second half of a double press was meant for what had the focus, not for what has got it by itself since. */
  const isSecondHalf = ({ target, repeat, timeStamp }: KeyboardEvent) =>
    presses(lastKey) &&
    target !== lastKey.target &&
    (repeat || (timeStamp - focusCameAt < DOUBLE_PRESS_MS && timeStamp - lastKey.timeStamp < PATIENCE_MS));
  /**
   * Enter that is held down is one press, except for lines, and a scanner types into fields only. What times each press decides
   * for itself which one counts, and Enter leads through fields in no time.
   */
  const isStray = (event: KeyboardEvent) => {
    const target = event.target as Element;
    if (event.repeat && event.key === 'Enter') return !target.matches('textarea');
    if (!presses(event)) return false;
    if (!isField(target) && event.timeStamp - signAt < SCANNED_MS) return true;
    return isSecondHalf(event) && !target.matches('[data-times-taps]') && !(isField(target) && isField(lastKey?.target));
  };
  const followKey = (event: KeyboardEvent) => {
    const { target, key, repeat, timeStamp } = event;
    isByKey = true;
    if (/^\S$/.test(key)) signAt = timeStamp;
    if (!presses(event)) endKeyPresses();
    if (isStray(event)) {
      event.preventDefault();
      event.stopPropagation();
    } else if (!repeat) lastKey = event;
    // It may lead out of the page, where nothing is lost.
    if (key === 'Tab') release();
    else if (target instanceof Element && target !== document.body && target !== held?.control) hold(target);
  };
  /** A key that has just closed a field must not press what got the focus. */
  const holdKey = (event: KeyboardEvent) => {
    if (event.key === 'Enter' && event.target !== lastKey?.target) event.preventDefault();
  };
  const followClick = (event: MouseEvent) => {
    // It comes from a key or from assistive technology.
    if (event.detail !== 0) return;
    isByKey = true;
    notePress(event);
  };
  const followFocus = ({ target, timeStamp }: FocusEvent) => {
    if (!isByKey || !(target instanceof HTMLElement)) return;
    hold(target);
    focusCameAt = timeStamp;
    // Browsers leave it where a corner of it shows.
    if (target.tabIndex >= 0) target.scrollIntoView?.({ block: 'nearest', inline: 'nearest' });
  };

  const ending = new AbortController();
  const options = { capture: true, signal: ending.signal };
  document.addEventListener('pointerdown', followPointer, options);
  document.addEventListener('keydown', followKey, options);
  document.addEventListener('keypress', holdKey, options);
  document.addEventListener('click', followClick, options);
  document.addEventListener('focusin', followFocus, options);
  return () => {
    ending.abort();
    release();
  };
}
