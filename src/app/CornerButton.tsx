import type { Icon } from '@tabler/icons-react';
import type { Ref } from 'react';

export const CORNER =
  'fixed bottom-[calc(4.5rem+env(safe-area-inset-bottom))] left-[max(1rem,env(safe-area-inset-left))] nav:bottom-4 print:hidden [@media(max-height:30rem)]:bottom-[calc(3.5rem+env(safe-area-inset-bottom))]';

interface CornerButtonProps {
  icon: Icon;
  label: string;
  onClick: () => void;
  ref?: Ref<HTMLButtonElement>;
}

/** The floating button of a page: help on the home page, notes wherever a session is worked on. */
export function CornerButton({ icon: Glyph, label, onClick, ref }: CornerButtonProps) {
  return (
    <button
      ref={ref}
      type="button"
      aria-label={label}
      title={label}
      onClick={onClick}
      className={`${CORNER} z-40 flex size-12 items-center justify-center rounded-full border border-line bg-card text-primary shadow-md hover:bg-raised`}
    >
      <Glyph size={24} aria-hidden />
    </button>
  );
}
