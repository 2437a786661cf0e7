/*
 * Renders the guiding questions of one coaching question as lines that can be ticked off or marked
 * as not applicable, and the advice that unfolds beneath them. Marks are read from the entry and
 * changed by dispatching, so nothing is held here. SubQuestions pairs each text with the mark at
 * the same index and lets the caller supply the help below it. Whether a tip is open is also
 * decided by the caller.
 */
import { IconCheck, IconChevronRight } from '@tabler/icons-react';
import { type Dispatch, type ReactNode, useId } from 'react';
import { useTranslation } from 'react-i18next';
import { labelled } from '../i18n/format';
import type { CoachingEntry, EntryAction, SubQuestionMark } from './entry';
import type { CoachingQuestion, CoachTip } from './questions';

interface SubQuestionsProps {
  title: string;
  question: CoachingQuestion;
  marks: CoachingEntry['marks'];
  dispatch: Dispatch<EntryAction>;
  /** What helps with the guiding question of this index; left out where it doesn't apply. */
  help: (index: number) => ReactNode;
}

/** The guiding questions of a question as a list to tick off. */
export function SubQuestions({ title, question, marks, dispatch, help }: SubQuestionsProps) {
  const { t } = useTranslation('coaching');
  // One mark per guiding question, in the same order. The section counts as completed once none is
  // open, so ['checked', 'na'] is complete and ['checked', 'open'] is not. The dispatched mark
  // carries the index but no question key, so the question shown has to be the one that the entry
  // is at.
  const ownMarks = marks[question.key];
  return (
    <section>
      <div className="mb-2 flex flex-wrap items-baseline justify-between gap-x-4">
        <h3 className="text-sm font-semibold">{title}</h3>
        {!ownMarks.includes('open') && <span className="text-sm font-semibold text-good">{t('page.allCompleted')}</span>}
      </div>
      <ul className="flex flex-col gap-2">
        {question.subQuestions.map((text, i) => (
          <SubQuestionItem
            key={text}
            text={text}
            mark={ownMarks[i] ?? 'open'}
            onMark={(mark) => dispatch({ type: 'mark', subQuestion: i, mark })}
          >
            {help(i)}
          </SubQuestionItem>
        ))}
      </ul>
    </section>
  );
}

interface SubQuestionItemProps {
  text: string;
  mark: SubQuestionMark;
  onMark: (mark: SubQuestionMark) => void;
  children: ReactNode;
}

/**
 * The first button stretches its ::before over the whole line, which works because the li is
 * positioned and the button itself is not. The n/a button, and help that contains a button, are
 * relative and come later, so they lie above that area and stay clickable. Both buttons report
 * their mark even when it is already set; what a second press means is not decided here. Help
 * disappears once the question is marked as not applicable.
 */
function SubQuestionItem({ text, mark, onMark, children }: SubQuestionItemProps) {
  const { t } = useTranslation('coaching');
  const checked = mark === 'checked';
  const notApplicable = mark === 'na';
  return (
    <li
      className={`relative grid grid-cols-[minmax(0,1fr)_auto] gap-x-1 rounded-control border p-1 ${checked ? 'border-good bg-good/10' : 'border-line'}`}
    >
      {/* Reacts wherever the line holds no other button. */}
      <button
        type="button"
        aria-pressed={checked}
        aria-label={t('page.markAnswered', { q: text })}
        onClick={() => onMark('checked')}
        className="flex min-w-0 gap-1 text-left before:absolute before:inset-0 before:rounded-control"
      >
        <span className="btn-icon flex items-center justify-center">
          <span
            className={`flex size-6 items-center justify-center rounded-full border-2 ${checked ? 'border-fill-go bg-fill-go text-white' : 'border-soft'}`}
          >
            {checked && <IconCheck size={16} stroke={3} aria-hidden />}
          </span>
        </span>
        <span className={`min-w-0 py-2.5 ${notApplicable ? 'text-soft line-through' : ''}`}>{text}</span>
      </button>
      <button
        type="button"
        aria-pressed={notApplicable}
        aria-label={labelled('n/a', t('page.markNA', { q: text }))}
        title={t('page.notApplicable')}
        onClick={() => onMark('na')}
        className="btn btn-icon btn-plain relative"
      >
        n/a
      </button>
      {!notApplicable && children && <div className="col-span-2 min-w-0 pr-3 pl-12 has-[button]:relative">{children}</div>}
    </li>
  );
}

interface CoachTipLineProps {
  tip: CoachTip;
  /**
   * Held by the caller, which has to change it in onToggle; the line doesn't open by itself.
   */
  open: boolean;
  onToggle: () => void;
}

/** Advice to the coach that opens on what the coach can say. */
export function CoachTipLine({ tip, open, onToggle }: CoachTipLineProps) {
  // Links the button to the lines it opens. The link is set only while they are open, since the
  // element with this id doesn't exist otherwise.
  const linesId = useId();
  return (
    <>
      <button
        type="button"
        aria-expanded={open}
        aria-controls={open ? linesId : undefined}
        onClick={onToggle}
        className="-ml-1 flex min-h-11 w-full items-center gap-1 rounded-control pb-1 text-left text-sm text-primary wrap-anywhere"
      >
        <IconChevronRight size={18} aria-hidden className={`flex-none transition-transform ${open ? 'rotate-90' : ''}`} />
        {tip.teaser}
      </button>
      {open && (
        <div id={linesId} className="mb-2 flex flex-col gap-2 border-l-2 border-accent pl-3">
          {tip.rhetoric.map((line) => (
            <p key={line}>{line}</p>
          ))}
        </div>
      )}
    </>
  );
}
