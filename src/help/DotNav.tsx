import { useEffect, useRef } from 'react';

interface DotNavProps {
  label: string;
  /** One accessible name for each dot. */
  names: readonly string[];
  current: number;
  onSelect: (index: number) => void;
  /** Sets the last dot apart. */
  accentLast?: boolean;
}

/** A dot for each card or slide. Dots that don't fit beside each other wrap. */
export function DotNav({ label, names, current, onSelect, accentLast = false }: DotNavProps) {
  const list = useRef<HTMLDivElement>(null);
  // Keys that change the card may be pressed on a dot: the focus goes with it.
  useEffect(() => {
    const dots = list.current;
    if (dots?.contains(document.activeElement)) (dots.children[current] as HTMLElement | undefined)?.focus();
  }, [current]);
  return (
    <div ref={list} role="tablist" aria-label={label} className="flex flex-wrap justify-center">
      {names.map((name, i) => {
        const isAccented = accentLast && i === names.length - 1;
        const look = i === current ? 'w-5 bg-primary' : `w-2 ${isAccented ? 'bg-accent' : 'bg-soft'}`;
        return (
          <button
            key={name}
            type="button"
            role="tab"
            aria-selected={i === current}
            aria-label={name}
            onClick={() => onSelect(i)}
            className="flex size-11 items-center justify-center rounded-control"
          >
            <span className={`h-2 rounded-full transition-[width] duration-150 ${look}`} />
          </button>
        );
      })}
    </div>
  );
}
