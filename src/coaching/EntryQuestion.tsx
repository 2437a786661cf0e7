/*
 * Shows one coaching question with its answer field, guiding sub-questions, extra panels and
 * earlier answers, and the buttons to move on, cancel or save. All edits go to the parent's
 * reducer as actions, and the answer shown is read back from the entry. The answer field cleans
 * the typed text before it is dispatched, so the entry receives only the cleaned version.
 */
import { type ChangeEvent, type Dispatch, useId, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { onFirstTap } from '../ui/onFirstTap';
import { Spinner } from '../ui/Spinner';
import { ONWARD_BUTTON, QuestionActions } from './ActionBar';
import { EntryPanels } from './EntryPanels';
import { answeredCount, type CoachingEntry, type EntryAction, isAnswered } from './entry';
import { PreviousAnswers } from './PreviousAnswers';
import { QuestionHead } from './QuestionHead';
import { buildSubQuestionHints, COACHING_QUESTIONS, type CoachingQuestion, progressText } from './questions';
import { SubQuestions } from './SubQuestions';
import { ANSWER_MAX_LENGTH } from './saveReflection';
import { withoutMarkup } from './typedText';

interface EntryQuestionProps {
  entry: CoachingEntry;
  /**
   * The whole list is needed for the previous answers; the one being worked on comes separately.
   */
  questions: CoachingQuestion[];
  question: CoachingQuestion;
  dispatch: Dispatch<EntryAction>;
  onCancel: () => void;
  onSave: () => void;
  saving: boolean;
}

/** One question answered in writing. */
export function EntryQuestion({ entry, questions, question, dispatch, onCancel, onSave, saving }: EntryQuestionProps) {
  const { t } = useTranslation('coaching');
  // Matched to the sub-questions by index, so both lists have to keep the same order.
  const hints = useMemo(() => buildSubQuestionHints(t, question.key), [t, question.key]);
  const { answers, editing } = entry;
  const total = COACHING_QUESTIONS.length;
  // With no answer yet, the previous answers are hidden and saving is disabled.
  const filled = answeredCount(answers);

  // The answer field is keyed by question, so each question gets a fresh text area instead of
  // inheriting the caret of the last one. During a save, cancel and save are disabled but typing
  // is not; the parent's save picks up what is added.
  return (
    <section className="card flex flex-col gap-5 p-4 sm:p-6">
      <QuestionHead
        question={question}
        dispatch={dispatch}
        progress={progressText(entry, t)}
        barLabel={t('page.progressAria', { step: question.nr, total })}
        answered={t('page.answered', { filled, total })}
        isAnswered={({ key }) => isAnswered(answers[key])}
      />
      <AnswerField
        key={question.key}
        question={question}
        answer={answers[question.key]}
        onAnswer={(text) => dispatch({ type: 'answer', text })}
      />
      <SubQuestions
        title={t('page.guidingHint')}
        question={question}
        marks={entry.marks}
        dispatch={dispatch}
        help={(i) => <p className="pb-2 text-sm text-soft italic">{hints[i]}</p>}
      />
      <EntryPanels entry={entry} question={question} dispatch={dispatch} />
      {filled > 0 && <PreviousAnswers entry={entry} questions={questions} dispatch={dispatch} />}
      <button type="button" disabled={saving} onClick={onCancel} className="btn btn-plain -my-2 -ml-4 self-start">
        {t('page.cancel')}
      </button>
      <QuestionActions
        current={entry.current}
        dispatch={dispatch}
        last={
          <button
            key="save"
            type="button"
            disabled={saving || filled === 0}
            onClick={onFirstTap(onSave)}
            className={`btn-go ${ONWARD_BUTTON}`}
          >
            {saving && <Spinner size="sm" />}
            {t(saving ? 'page.savingState' : editing ? 'page.update' : 'page.finish')}
          </button>
        }
      />
    </section>
  );
}

interface AnswerFieldProps {
  question: CoachingQuestion;
  answer: string;
  onAnswer: (text: string) => void;
}

function AnswerField({ question, answer, onAnswer }: AnswerFieldProps) {
  // Ties the character counter to the text area as its description for screen readers.
  const counterId = useId();

  // Cleans the text on every change, pasted text included. The caret position goes in with it,
  // because removing characters ahead of the caret shifts where it belongs.
  const type = ({ target }: ChangeEvent<HTMLTextAreaElement>) => {
    const typed = withoutMarkup(target.value, target.selectionStart, ANSWER_MAX_LENGTH);
    if (typed.text !== target.value) {
      // Written here and not by the next drawing, which would put the caret at the end.
      target.value = typed.text;
      // Has to follow the assignment above, which itself moves the caret. When the cleaned text
      // then arrives as the new value, it equals what the field holds, so the caret stays put.
      target.setSelectionRange(typed.caret, typed.caret);
    }
    onAnswer(typed.text);
  };

  return (
    <div>
      <textarea
        rows={5}
        maxLength={ANSWER_MAX_LENGTH}
        aria-label={question.question}
        aria-describedby={counterId}
        placeholder={question.placeholder}
        value={answer}
        onChange={type}
        className="field block"
      />
      <p id={counterId} className="mt-1 text-right text-xs text-soft tabular-nums">
        {answer.length}/{ANSWER_MAX_LENGTH}
      </p>
    </div>
  );
}
