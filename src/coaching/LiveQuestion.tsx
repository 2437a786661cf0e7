/*
 * Guides a coach through one question with its sub-questions, optional tips and the extra panels,
 * but without a field for the answer. Marks and figures are still written to the shared entry
 * through dispatch, so they are there when the mode changes. After the last question the entry can
 * be restarted rather than saved.
 */
import { type Dispatch, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { onFirstTap } from '../ui/onFirstTap';
import { ONWARD_BUTTON, QuestionActions } from './ActionBar';
import { EntryPanels } from './EntryPanels';
import type { CoachingEntry, EntryAction } from './entry';
import { QuestionHead } from './QuestionHead';
import { buildCoachTips, COACHING_QUESTIONS, type CoachingQuestion } from './questions';
import { CoachTipLine, SubQuestions } from './SubQuestions';

interface LiveQuestionProps {
  entry: CoachingEntry;
  question: CoachingQuestion;
  dispatch: Dispatch<EntryAction>;
  /** Shows the coach tips. */
  rhetoricHelp: boolean;
  /** The open coach tip: question key and index. */
  openTip: string | undefined;
  /**
   * Called with undefined to close the open tip.
   */
  onOpenTip: (tip: string | undefined) => void;
}

/** The coach's guide through one question: what to ask, and how. */
export function LiveQuestion({ entry, question, dispatch, rhetoricHelp, openTip, onOpenTip }: LiveQuestionProps) {
  const { t } = useTranslation('coaching');
  // Found by index, in line with the sub-questions they belong to.
  const tips = useMemo(() => buildCoachTips(t, question.key), [t, question.key]);
  const total = COACHING_QUESTIONS.length;

  // Draws the tip for one sub-question, or nothing if tips are switched off or there is none at
  // that index. The id joins key and index, as in targetState.1, so a tip open in one question
  // doesn't open its neighbour in the next. As the parent holds a single id, opening one tip
  // closes another.
  const coachTip = (index: number) => {
    const tip = tips[index];
    if (!rhetoricHelp || !tip) return null;
    const id = `${question.key}.${index}`;
    return <CoachTipLine tip={tip} open={openTip === id} onToggle={() => onOpenTip(openTip === id ? undefined : id)} />;
  };

  return (
    <section className="card flex flex-col gap-5 p-4 sm:p-6">
      <QuestionHead question={question} dispatch={dispatch} progress={t('page.liveProgress', { step: question.nr, total })} />
      <SubQuestions
        title={t('page.guidingQuestions')}
        question={question}
        marks={entry.marks}
        dispatch={dispatch}
        help={coachTip}
      />
      <EntryPanels entry={entry} question={question} dispatch={dispatch} />
      <QuestionActions
        current={entry.current}
        dispatch={dispatch}
        last={
          <button
            key="restart"
            type="button"
            onClick={onFirstTap(() => dispatch({ type: 'restart' }))}
            className={`btn-outline ${ONWARD_BUTTON}`}
          >
            {t('page.restart')}
          </button>
        }
      />
    </section>
  );
}
