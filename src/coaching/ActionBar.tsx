import type { ReactNode } from 'react';
import { useSearchParams } from 'react-router';

/** The buttons that lead on, at the lower edge of a card: within reach however long the card is. */
export function ActionBar({ children }: { children: ReactNode }) {
  const [query] = useSearchParams();
  // For a session the notes button stands in the lower left corner of the screen, where this bar would run under it.
  const besideNotes = query.get('sessionId') ? 'pl-14 sm:pl-14 min-[1120px]:pl-6' : '';
  return (
    <div
      className={`sticky bottom-[calc(3.5rem+env(safe-area-inset-bottom))] z-10 -mx-4 -mb-4 flex gap-2 rounded-b-card border-t border-line bg-card px-4 py-3 sm:bottom-0 sm:-mx-6 sm:-mb-6 sm:px-6 ${besideNotes}`}
    >
      {children}
    </div>
  );
}
