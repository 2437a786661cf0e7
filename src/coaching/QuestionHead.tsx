/*
 * Renders the top of a coaching page: a progress line and bar, a row of numbered buttons and the
 * present question with its subtext. It keeps no state; the caller passes the question and the
 * finished progress texts, and a press on a number dispatches a goTo with the index in
 * COACHING_QUESTIONS. The heading has a tabIndex of -1, so that code can move the focus to it
 * without making it a tab stop.
 */
import { IconCheck } from '@tabler/icons-react';
import { type Dispatch, useId } from 'react';
import { useTranslation } from 'react-i18next';
import type { EntryAction } from './entry';
import { COACHING_QUESTIONS, type CoachingQuestion } from './questions';

const TOTAL = COACHING_QUESTIONS.length;

interface QuestionHeadProps {
  question: CoachingQuestion;
  dispatch: Dispatch<EntryAction>;
  /** Says how far the conversation is. */
  progress: string;
  /** Names the progress bar; without it the line above does. */
  barLabel?: string;
  answered?: string;
  /**
   * Left out, no button gets a check mark.
   */
  isAnswered?: (question: (typeof COACHING_QUESTIONS)[number]) => boolean;
}

/** Where the conversation stands, the way to every question, and the present one. */
export function QuestionHead({ question, dispatch, progress, barLabel, answered, isAnswered }: QuestionHeadProps) {
  const { t } = useTranslation('coaching');
  // Ties the bar to the progress line, which names it for screen readers when there is no
  // barLabel.
  const progressId = useId();
  // Counts the present question as reached: of eight questions, the third gives 37.5, rounded to
  // 38. The same number sets the width of the bar and its aria value.
  const percent = Math.round((question.nr / TOTAL) * 100);
  return (
    <>
      <div className="flex flex-col gap-2">
        <div className="flex flex-wrap justify-between gap-x-4 text-xs text-soft sm:text-sm">
          <p id={progressId} aria-live="polite">
            {progress}
          </p>
          {answered && <p className="tabular-nums">{answered}</p>}
        </div>
        <div
          role="progressbar"
          aria-label={barLabel}
          aria-labelledby={barLabel ? undefined : progressId}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={percent}
          className="h-1 overflow-hidden rounded-full bg-raised"
        >
          <div className="h-full bg-accent transition-[width] duration-200 ease-out" style={{ width: `${percent}%` }} />
        </div>
        <div className="flex gap-2">
          {COACHING_QUESTIONS.map((entry, i) => {
            // Compares the numbers and not the objects, so the question passed in may be another
            // object than the one in the list.
            const current = entry.nr === question.nr;
            // An answered question turns green unless it is the present one, which keeps its
            // outline but still shows the check mark.
            const done = isAnswered?.(entry);
            return (
              <button
                key={entry.key}
                type="button"
                aria-label={t('page.goToQuestion', { nr: entry.nr })}
                aria-current={current ? 'step' : undefined}
                onClick={() => dispatch({ type: 'goTo', question: i })}
                className={`btn min-w-0 flex-1 gap-1 px-0 tabular-nums ${done && !current ? 'border-good text-good' : 'btn-outline'}`}
              >
                {entry.nr}
                {done && <IconCheck size={16} aria-hidden />}
              </button>
            );
          })}
        </div>
      </div>
      <div className="flex gap-3">
        <span className="text-4xl font-bold text-accent tabular-nums">{question.nr}</span>
        <div className="min-w-0">
          <h2 tabIndex={-1} className="text-xl leading-snug font-bold outline-none">
            {question.question}
          </h2>
          <p className="mt-1 text-soft">{question.subtext}</p>
        </div>
      </div>
    </>
  );
}
