import { liveQuery } from 'dexie';
import { useEffect, useRef, useState } from 'react';
import { db } from '../db/schema';
import type { Run } from '../db/types';
import { useFailureReport } from '../ui/useFailureToast';
import { withdrawEndNotice } from './useEndNotice';
import { type RunWriter, startRun } from './writer';

/** The run that the recorder takes, on its way into the database. What another window does may end it: `onOver` shows that. */
export function useRun(sessionId: number, onOver: () => void, onLatest: (run: Run | undefined) => void) {
  const report = useFailureReport();
  const current = useRef<RunWriter | null>(null);
  const [running, setRunning] = useState(false);
  const latest = useRef(onLatest);
  latest.current = onLatest;
  useEffect(() => {
    const following = liveQuery(() => db.runs.get(sessionId)).subscribe((run) => {
      current.current?.compare(run);
      latest.current(run);
    });
    return () => following.unsubscribe();
  }, [sessionId]);

  const onLapLost = () => report();
  const letGo = () => {
    const writer = current.current;
    current.current = null;
    return writer;
  };
  return {
    running,
    /** It also fails where its steps can't be stored. */
    start: async (stepsStored: Promise<void> | undefined) => {
      withdrawEndNotice();
      const writer = startRun(sessionId, { onLapLost, onOver });
      current.current = writer;
      setRunning(true);
      await Promise.all([stepsStored, writer.begun]).catch((error) => {
        report('session:form.startSession');
        throw error;
      });
    },
    lap: (lap: Parameters<RunWriter['lap']>[0]) => current.current?.lap(lap),
    finish: () => letGo()?.finish().catch(onLapLost),
    stopped: () => {
      letGo()?.leave();
      setRunning(false);
    },
  };
}
