import { useEffect, useRef } from 'react';
import { onFirstTap } from '../ui/onFirstTap';

interface DotNavProps {
  label: string;
  /** One accessible name for each dot. */
  names: readonly string[];
  current: number;
  onSelect: (index: number) => void;
  /** Sets the last dot apart. */
  accentLast?: boolean;
}

/** So many dots fit beside each other on every phone, from edge to edge. */
const ONE_ROW = 7;

/** A dot for each card or slide. More than fit beside each other stand in two even rows. */
export function DotNav({ label, names, current, onSelect, accentLast = false }: DotNavProps) {
  const list = useRef<HTMLDivElement>(null);
  // Keys that change the card may be pressed on a dot: the focus goes with it.
  useEffect(() => {
    const dots = list.current;
    if (dots?.contains(document.activeElement)) (dots.children[current] as HTMLElement | undefined)?.focus();
  }, [current]);
  return (
    <div
      ref={list}
      role="tablist"
      aria-label={label}
      className={`-mx-4 flex flex-wrap justify-center ${names.length > ONE_ROW ? 'max-[351px]:mx-auto max-[351px]:max-w-44' : ''}`}
    >
      {names.map((name, i) => {
        const isAccented = accentLast && i === names.length - 1;
        const look = i === current ? 'w-5 bg-primary' : `w-2 ${isAccented ? 'bg-accent' : 'bg-soft'}`;
        return (
          <button
            // biome-ignore lint/suspicious/noArrayIndexKey: a dot is a place
            key={i}
            type="button"
            role="tab"
            aria-selected={i === current}
            aria-label={name}
            // On wide screens the dots move to where the way on has just been pressed.
            onClick={onFirstTap(() => onSelect(i))}
            className="flex size-11 items-center justify-center rounded-control"
          >
            <span className={`h-2 rounded-full transition-[width] duration-150 ${look}`} />
          </button>
        );
      })}
    </div>
  );
}
