/*
 * Lists the questions that already have an answer, each as a button, under a heading that can
 * carry a rating chip. It holds no state of its own: the answers come from the entry, and a press
 * dispatches a goTo with the position of the question.
 */
import type { Dispatch } from 'react';
import { useTranslation } from 'react-i18next';
import { type CoachingEntry, type EntryAction, isAnswered } from './entry';
import type { CoachingQuestion } from './questions';
import { RATING_COLORS } from './ratingColors';
import { type MeasurabilityRating, rateMeasurability } from './reflection';

const RATING_TEXTS: Record<MeasurabilityRating, string> = {
  green: 'page.currentStateMeasurable',
  yellow: 'page.currentStatePartial',
  red: 'page.currentStateNotMeasurable',
};

interface PreviousAnswersProps {
  entry: CoachingEntry;
  questions: CoachingQuestion[];
  dispatch: Dispatch<EntryAction>;
}

/** What this coaching has answered so far; each answer leads to its question. */
export function PreviousAnswers({ entry, questions, dispatch }: PreviousAnswersProps) {
  const { t } = useTranslation('coaching');
  // The rating waits until the first question, index 0, is left behind. Where the measurability
  // yields no rating, this is undefined as well and the chip is left out.
  const rating = entry.current > 0 ? rateMeasurability(entry.measurability) : undefined;
  return (
    <section>
      <div className="mb-1 flex flex-wrap items-center gap-x-3 gap-y-1">
        <h3 className="text-sm font-semibold">{t('page.previousAnswers')}</h3>
        {rating && <span className={`chip font-semibold ${RATING_COLORS[rating]}`}>{t(RATING_TEXTS[rating])}</span>}
      </div>
      <ul className="-mx-2">
        {questions.map(({ key, nr, question }, i) => {
          const answer = entry.answers[key];
          // Unanswered questions are skipped here and not filtered out beforehand, because goTo
          // needs the position in the whole list: with the first and third answered, the second
          // button still sends 2.
          if (!isAnswered(answer)) return null;
          return (
            <li key={key}>
              <button
                type="button"
                onClick={() => dispatch({ type: 'goTo', question: i })}
                className="flex min-h-11 w-full flex-col justify-center rounded-control px-2 py-1 text-left text-sm hover:bg-raised"
              >
                <span className="text-soft">
                  {nr}. {question}
                </span>
                <span className="w-full truncate">{answer.trim()}</span>
              </button>
            </li>
          );
        })}
      </ul>
    </section>
  );
}
