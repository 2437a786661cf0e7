import type { Icon } from '@tabler/icons-react';
import type { ComponentProps } from 'react';

interface IconButtonProps extends ComponentProps<'button'> {
  icon: Icon;
  /** What the button does, for assistive technology and as its tooltip. */
  label: string;
  size?: number;
}

/** A button of 44 by 44 pixels that shows an icon alone. Its look comes from the button classes, plain unless given. */
export function IconButton({ icon: Glyph, label, size = 20, className = 'btn-plain', title = label, ...rest }: IconButtonProps) {
  return (
    <button type="button" aria-label={label} title={title} className={`btn btn-icon ${className}`} {...rest}>
      <Glyph size={size} aria-hidden />
    </button>
  );
}
