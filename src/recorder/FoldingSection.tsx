import { IconChevronDown, IconChevronRight } from '@tabler/icons-react';
import { type ReactNode, useState } from 'react';

export interface FoldingSectionProps {
  title: string;
  heading?: 'h2' | 'h3';
  startsOpen?: boolean;
  /** Stands beside the heading and works without folding. */
  aside?: ReactNode;
  /** Stands below the heading whether it is folded or not. */
  pinned?: ReactNode;
  /** What it holds is only hidden, so that a running clock in it goes on. */
  keepsContent?: boolean;
  children: ReactNode;
}

/** A card under a heading that folds it away. */
export function FoldingSection(props: FoldingSectionProps) {
  const { title, heading: Heading = 'h2', startsOpen = true, aside, pinned, keepsContent = false, children } = props;
  const [open, setOpen] = useState(startsOpen);
  const Chevron = open ? IconChevronDown : IconChevronRight;
  return (
    <section className={`card ${keepsContent ? '' : 'unseen-rests overflow-hidden'}`}>
      <div className="flex items-center">
        <Heading className="flex-1">
          <button
            type="button"
            className="flex min-h-12 w-full items-center gap-2 rounded-card px-4 text-left font-bold wrap-anywhere -outline-offset-2 hover:bg-raised"
            aria-expanded={open}
            onClick={() => setOpen(!open)}
          >
            <Chevron size={18} aria-hidden />
            {title}
          </button>
        </Heading>
        {aside && <div className="px-2 py-2">{aside}</div>}
      </div>
      {pinned}
      {keepsContent ? <div hidden={!open}>{children}</div> : open && children}
    </section>
  );
}
