import { IconCheck } from '@tabler/icons-react';
import type { ComponentProps } from 'react';
import { textOn } from '../lib/color';

interface MarkButtonProps extends ComponentProps<'button'> {
  marked: boolean;
  /** "#rrggbb" */
  color: string;
}

/** A button that marks something with a colour: filled while marked, framed in the colour while not. */
export function MarkButton({ marked, color, className = '', children, ...rest }: MarkButtonProps) {
  return (
    <button
      type="button"
      aria-pressed={marked}
      className={`btn gap-1.5 px-2 font-medium text-ink ${marked ? 'print:inline-flex!' : ''} ${className}`}
      style={marked ? { background: color, borderColor: color, color: textOn(color) } : { borderColor: `${color}60` }}
      {...rest}
    >
      {/* Of one size, so that no button moves away under the next tap. */}
      <span aria-hidden="true" className="flex size-3 flex-none items-center justify-center">
        {marked ? <IconCheck size={12} stroke={4} /> : <span className="size-2 rounded-full" style={{ background: color }} />}
      </span>
      {children}
    </button>
  );
}
