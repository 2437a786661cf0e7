import { IconChevronDown } from '@tabler/icons-react';
import { HelpIcon } from './HelpIcon';
import type { FaqItem, FlowStep, HistorySection } from './lists';

interface FaqListProps {
  items: readonly FaqItem[];
  /** Index of the one open question. */
  open: number | null;
  onOpen: (index: number | null) => void;
}

export function FaqList({ items, open, onOpen }: FaqListProps) {
  return (
    <ul className="flex flex-col gap-2">
      {items.map(({ question, answer }, i) => {
        const isOpen = open === i;
        return (
          <li key={question} className="rounded-control border border-line">
            <button
              type="button"
              aria-expanded={isOpen}
              onClick={() => onOpen(isOpen ? null : i)}
              className="flex min-h-11 w-full items-center justify-between gap-3 rounded-control px-3 py-2 text-left font-semibold wrap-anywhere hover:bg-raised"
            >
              {question}
              <IconChevronDown
                size={18}
                aria-hidden
                className={`flex-none text-soft transition-transform duration-150 ${isOpen ? 'rotate-180' : ''}`}
              />
            </button>
            {isOpen && <p className="animate-[helpFadeUp_150ms_ease_both] px-3 pb-3 leading-relaxed text-soft">{answer}</p>}
          </li>
        );
      })}
    </ul>
  );
}

export function FlowTimeline({ steps }: { steps: readonly FlowStep[] }) {
  return (
    <ol>
      {steps.map(({ nr, icon, title, body }) => (
        <li key={nr} className="relative flex gap-3 pb-6 last:pb-0">
          {nr < steps.length && <span aria-hidden className="absolute top-8 bottom-0 left-4 w-px bg-line" />}
          <span className="flex size-8 flex-none items-center justify-center rounded-full bg-fill-primary font-bold text-white tabular-nums">
            {nr}
          </span>
          <div className="min-w-0 pt-1">
            <h4 className="flex items-center gap-2 font-bold">
              <span className="flex-none text-primary">
                <HelpIcon name={icon} size={20} />
              </span>
              {title}
            </h4>
            <p className="mt-1 leading-relaxed text-soft">{body}</p>
          </div>
        </li>
      ))}
    </ol>
  );
}

export function HistoryText({ sections }: { sections: readonly HistorySection[] }) {
  return (
    <div className="divide-y divide-line">
      {sections.map(({ title, body }) => (
        <section key={title} className="py-4 first:pt-0 last:pb-0">
          <h4 className="font-bold">{title}</h4>
          <p className="mt-1 leading-relaxed text-soft">{body}</p>
        </section>
      ))}
    </div>
  );
}
