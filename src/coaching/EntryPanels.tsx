/*
 * Adds the extra inputs that belong to certain questions, and is used by both the written and the
 * live view of a question. It holds no state: values come from the entry, and each edit goes back
 * as a change action that names just the field concerned.
 */
import type { Dispatch } from 'react';
import { CoachingKpiPanel } from './CoachingKpiPanel';
import type { CoachingEntry, EntryAction } from './entry';
import { MeasurabilityCheck } from './MeasurabilityCheck';
import { COACHING_QUESTIONS, type CoachingQuestion } from './questions';

interface EntryPanelsProps {
  entry: CoachingEntry;
  question: CoachingQuestion;
  dispatch: Dispatch<EntryAction>;
}

/** What a question asks for besides words: the measurability of the current state, and figures at the end. */
export function EntryPanels({ entry, question, dispatch }: EntryPanelsProps) {
  // The two panels are decided independently: the check by a flag on the question, the figures by
  // its number matching the count of questions, so with five questions they show at number 5.
  return (
    <>
      {question.hasMeasurabilityCheck && (
        <MeasurabilityCheck
          value={entry.measurability}
          onChange={(measurability) => dispatch({ type: 'change', changes: { measurability } })}
        />
      )}
      {question.nr === COACHING_QUESTIONS.length && (
        <CoachingKpiPanel
          kpis={entry.kpis}
          onKpisChange={(kpis) => dispatch({ type: 'change', changes: { kpis } })}
          customKpis={entry.customKpis}
          onCustomKpisChange={(customKpis) => dispatch({ type: 'change', changes: { customKpis } })}
          newKpi={entry.newKpi}
          onNewKpiChange={(newKpi) => dispatch({ type: 'change', changes: { newKpi } })}
        />
      )}
    </>
  );
}
