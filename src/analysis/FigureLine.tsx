/*
 * Pairs a label with a figure as dt and dd, so it belongs inside a dl; a long figure wraps below
 * its label.
 */
import type { ReactNode } from 'react';

interface FigureLineProps {
  label: string;
  className?: string;
  children: ReactNode;
}

/** A name and its figure on one line. */
export function FigureLine({ label, className = '', children }: FigureLineProps) {
  return (
    <div className="flex flex-wrap gap-x-3 py-1">
      <dt className="w-min flex-auto text-soft">{label}</dt>
      <dd className={`ml-auto max-w-2/3 break-words text-right font-semibold tabular-nums ${className}`}>{children}</dd>
    </div>
  );
}
