import { IconChevronDown, IconChevronRight } from '@tabler/icons-react';
import { type ReactNode, useState } from 'react';

interface FoldProps {
  title: string;
  startsOpen?: boolean;
  /** Stands beside the heading and works without folding. */
  aside?: ReactNode;
  /** Stands below the heading whether it is folded or not. */
  pinned?: ReactNode;
  children: ReactNode;
}

/** A card that folds away. What it holds is only hidden, so that a running clock in it goes on. */
export function Fold({ title, startsOpen = true, aside, pinned, children }: FoldProps) {
  const [open, setOpen] = useState(startsOpen);
  const Chevron = open ? IconChevronDown : IconChevronRight;
  return (
    <section className="card">
      <div className="flex items-center gap-2 pr-2">
        <h3 className="flex-1">
          <button
            type="button"
            className="flex min-h-12 w-full items-center gap-2 rounded-card px-4 text-left font-bold hover:bg-raised"
            aria-expanded={open}
            onClick={() => setOpen(!open)}
          >
            <Chevron size={18} aria-hidden />
            {title}
          </button>
        </h3>
        {aside && <div className="py-2">{aside}</div>}
      </div>
      {pinned && <div className="px-4 pb-3">{pinned}</div>}
      <div hidden={!open} className="px-4 pb-4">
        {children}
      </div>
    </section>
  );
}
