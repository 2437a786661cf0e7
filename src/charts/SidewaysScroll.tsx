import type { ReactNode } from 'react';
import { softEdge } from '../ui/softEdge';

/** Room for a drawing that may be wider than its place. */
export function SidewaysScroll({ children }: { children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it sideways
    <div ref={softEdge} className="scroll-x [&>svg]:mx-auto" tabIndex={0}>
      {children}
    </div>
  );
}
