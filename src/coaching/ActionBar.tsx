import type { Dispatch, ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import type { EntryAction } from './entry';
import { COACHING_QUESTIONS } from './questions';

/** The button that leads on: as wide as a phone allows. */
export const ONWARD_BUTTON = 'btn flex-auto px-2 whitespace-nowrap sm:ml-auto sm:flex-none sm:px-4';

/** The buttons that lead on, at the lower edge of a card: within reach however long the card is. */
export function ActionBar({ children }: { children: ReactNode }) {
  return (
    <div
      data-leads-on
      className="print:hidden sticky bottom-(--tabs) z-10 -mx-4 -mb-4 flex flex-wrap gap-2 rounded-b-card border-t border-line bg-card px-4 py-3 sm:-mx-6 sm:-mb-6 sm:px-6 flat:py-1.5"
    >
      {children}
    </div>
  );
}

interface QuestionActionsProps {
  /** Index of the question shown. */
  current: number;
  dispatch: Dispatch<EntryAction>;
  /** Stands on the last question in place of the way on; its own key keeps a held Enter key from pressing it too. */
  last: ReactNode;
}

export function QuestionActions({ current, dispatch, last }: QuestionActionsProps) {
  const { t } = useTranslation('coaching');
  return (
    <ActionBar>
      <button type="button" onClick={() => dispatch({ type: 'goTo', question: current - 1 })} className="btn btn-outline px-3">
        {t('page.back')}
      </button>
      {current < COACHING_QUESTIONS.length - 1 ? (
        <button
          type="button"
          onClick={() => dispatch({ type: 'goTo', question: current + 1 })}
          className={`btn-primary ${ONWARD_BUTTON}`}
        >
          {t('page.next')}
        </button>
      ) : (
        last
      )}
    </ActionBar>
  );
}
