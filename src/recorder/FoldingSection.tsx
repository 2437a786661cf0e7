import { IconChevronDown, IconChevronRight } from '@tabler/icons-react';
import { type ReactNode, useState } from 'react';

/** A block under a heading that folds it away; open at first. */
export function FoldingSection({ title, children }: { title: string; children: ReactNode }) {
  const [open, setOpen] = useState(true);
  const Chevron = open ? IconChevronDown : IconChevronRight;
  return (
    <section className="card unseen-rests overflow-hidden">
      <h2>
        <button
          type="button"
          className="flex min-h-12 w-full items-center gap-2 px-4 text-left font-bold hover:bg-raised"
          aria-expanded={open}
          onClick={() => setOpen(!open)}
        >
          <Chevron size={18} aria-hidden />
          {title}
        </button>
      </h2>
      {open && children}
    </section>
  );
}
