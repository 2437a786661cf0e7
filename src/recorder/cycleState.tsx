import { createContext, type ReactNode, type RefObject, useContext, useEffect, useRef, useState } from 'react';

interface Cycles {
  /** The cycle whose times the step rows show. */
  currentCycle: number;
  /** How many cycles the recording view works with. */
  totalCycles: number;
}

interface StopwatchContextValue extends Cycles {
  setCurrentCycle: (cycle: number) => void;
  setTotalCycles: (count: number) => void;
}

const StopwatchContext = createContext<RefObject<Cycles> | null>(null);

/** Keeps above the router how the recording view shown last was left: the next one begins like it. */
export function StopwatchProvider({ children }: { children: ReactNode }) {
  return <StopwatchContext value={useRef({ currentCycle: 0, totalCycles: 3 })}>{children}</StopwatchContext>;
}

/**
 * The recording view's cycles, its own from then on: several may be timing at once. It holds no stopwatch, in spite of its
 * name: every recorder has a clock of its own.
 */
export function useGlobalStopwatch(): StopwatchContextValue {
  const left = useContext(StopwatchContext);
  if (!left) throw new Error('useGlobalStopwatch must be used within StopwatchProvider');
  const [currentCycle, setCurrentCycle] = useState(left.current.currentCycle);
  const [totalCycles, setTotalCycles] = useState(left.current.totalCycles);
  useEffect(() => {
    left.current = { currentCycle, totalCycles };
  }, [left, currentCycle, totalCycles]);
  return { currentCycle, setCurrentCycle, totalCycles, setTotalCycles };
}
