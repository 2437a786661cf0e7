import type { Icon } from '@tabler/icons-react';
import type { Ref } from 'react';

interface CornerButtonProps {
  icon: Icon;
  label: string;
  onClick: () => void;
  ref?: Ref<HTMLButtonElement>;
}

/**
 * The round button in the lower left corner: notes wherever a session is worked on, help elsewhere. It stands among the
 * tabs, on wide screens beside the page, and so never on anything.
 */
export function CornerButton({ icon: Glyph, label, onClick, ref }: CornerButtonProps) {
  return (
    <button
      ref={ref}
      type="button"
      aria-label={label}
      title={label}
      onClick={onClick}
      className="fixed bottom-[calc(4px+env(safe-area-inset-bottom))] left-[4px] z-40 flex size-[48px] items-center justify-center rounded-full border border-line bg-card text-primary hover:bg-raised flat:left-[calc(var(--rail)-72px)] nav:bottom-4 nav:left-4 print:hidden"
    >
      <Glyph size={24} aria-hidden />
    </button>
  );
}
