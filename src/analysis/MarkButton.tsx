import type { ComponentProps } from 'react';
import { textOn } from '../lib/color';

interface MarkButtonProps extends ComponentProps<'button'> {
  marked: boolean;
  /** "#rrggbb" */
  color: string;
}

/** A button that marks something with a colour: filled while marked, framed in the colour while not. */
export function MarkButton({ marked, color, children, ...rest }: MarkButtonProps) {
  return (
    <button
      type="button"
      aria-pressed={marked}
      className="btn px-3 font-medium text-ink"
      style={marked ? { background: color, borderColor: color, color: textOn(color) } : { borderColor: `${color}60` }}
      {...rest}
    >
      {!marked && <span aria-hidden="true" className="size-2 rounded-full" style={{ background: color }} />}
      {children}
    </button>
  );
}
