import { focusableIn } from './useFocusTrap';

/** What was pressed last, by finger, mouse or key: messages about it keep out of its way. */
interface Press {
  control: Element | null;
  /** Where the finger was; absent for a key. */
  point?: { x: number; y: number };
  /** For a key, the control's place in the order of the Tab key. */
  tabPlace?: number;
}

let press: Press = { control: null };

export const lastPress = () => press;

function notePointer({ target, clientX, clientY }: PointerEvent) {
  press = { control: (target as Element).closest('button, a, input, select, textarea'), point: { x: clientX, y: clientY } };
}

function noteKey({ target, key }: KeyboardEvent) {
  const control = target as HTMLElement;
  const isPress = (key === 'Enter' || key === ' ') && control.matches('button:not([data-times-taps])');
  if (isPress) press = { control, tabPlace: focusableIn(document.body).indexOf(control) };
}

/** Keeps track of presses until the returned function is called. */
export function followPresses(): () => void {
  document.addEventListener('pointerdown', notePointer, true);
  document.addEventListener('keydown', noteKey, true);
  return () => {
    document.removeEventListener('pointerdown', notePointer, true);
    document.removeEventListener('keydown', noteKey, true);
  };
}
