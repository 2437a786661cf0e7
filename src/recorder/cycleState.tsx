import { createContext, type ReactNode, useContext, useMemo, useState } from 'react';

export interface StopwatchContextValue {
  /** The cycle whose times the step rows show. */
  currentCycle: number;
  setCurrentCycle: (cycle: number) => void;
  /** How many cycles the recording view works with. */
  totalCycles: number;
  setTotalCycles: (count: number) => void;
}

const StopwatchContext = createContext<StopwatchContextValue | null>(null);

/** Keeps the recording view's cycles above the router, so that they outlast a change of page. */
export function StopwatchProvider({ children }: { children: ReactNode }) {
  const [currentCycle, setCurrentCycle] = useState(0);
  const [totalCycles, setTotalCycles] = useState(3);
  const value = useMemo(() => ({ currentCycle, setCurrentCycle, totalCycles, setTotalCycles }), [currentCycle, totalCycles]);
  return <StopwatchContext value={value}>{children}</StopwatchContext>;
}

/** The recording view's cycles. It holds no stopwatch, in spite of its name: every recorder has a clock of its own. */
export function useGlobalStopwatch(): StopwatchContextValue {
  const value = useContext(StopwatchContext);
  if (!value) throw new Error('useGlobalStopwatch must be used within StopwatchProvider');
  return value;
}
