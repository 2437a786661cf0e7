import { useCallback, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { archivedCount } from '../db/slots';
import { newStep } from '../db/steps';
import type { Run, Step } from '../db/types';
import { goneStepsText } from '../recorder/stepNames';
import { useFailureToast } from '../ui/useFailureToast';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import { addSteps, putBack, removeLastStep, removeStep, replaceSteps, type TakenSteps } from './stepOperations';
import { useExpectedSteps } from './useExpectedSteps';

/**
 * A session's steps as they are asked for, the disk follows. Those that go are on offer to come back until another
 * recording begins, in whichever window.
 */
export function useStepList(sessionId: number, stored: readonly Step[]) {
  const { t } = useTranslation('recording');
  const reportFailure = useFailureToast();
  const reportDeletion = useFailureToast('actions.delete');
  const { steps, change, letStay } = useExpectedSteps(stored);
  const { offer, offers, withdraw } = useRestoreOffers();
  const count = steps.length;

  const add = useCallback(
    (names: readonly string[]) => {
      const places = names.map((name, i) => ({ name, nr: count + i }));
      const added = places.map(({ name, nr }) => newStep(sessionId, nr, name || t('times.stepDefault', { nr: nr + 1 })));
      return change([], added, () => addSteps(sessionId, added));
    },
    [change, sessionId, count, t],
  );
  /** Each press counts, also while the one before it is still being stored. */
  const addNamed = useCallback(
    (...names: string[]) =>
      add(names).catch(() => {
        reportFailure();
        return false;
      }),
    [add, reportFailure],
  );

  const recordingKey = useRef<string>(undefined);
  const endOffersBefore = useCallback(
    (key: string | undefined) => {
      if (key !== recordingKey.current) withdraw();
      recordingKey.current = key;
    },
    [withdraw],
  );
  const onLatestRun = (run: Run | undefined) => endOffersBefore(run?.key);
  const offerBack = useCallback(
    (taken: TakenSteps) => {
      const restore = () => {
        letStay(taken.steps);
        return putBack(sessionId, taken);
      };
      if (taken.steps.length === 0) return;
      endOffersBefore(taken.key);
      offer(goneStepsText(taken.steps, taken.before, t), restore);
    },
    [endOffersBefore, offer, t, sessionId, letStay],
  );
  const remove = useCallback(
    (step: Step) => change([step], [], async () => offerBack(await removeStep(sessionId, step.id))).catch(reportDeletion),
    [change, offerBack, sessionId, reportDeletion],
  );
  /** For the button that may be pressed many times in a row: only a step with recordings is offered back. */
  const removeLast = () =>
    removeLastStep(sessionId).then((taken) => archivedCount(taken.steps) > 0 && offerBack(taken), reportDeletion);
  const replaceAll = (names: readonly string[]) => {
    withdraw();
    const added = names.map((name, nr) => newStep(sessionId, nr, name));
    return change(steps, added, async () => offerBack(await replaceSteps(sessionId, added)));
  };
  return { steps, add, addNamed, remove, removeLast, replaceAll, offers, onLatestRun };
}
