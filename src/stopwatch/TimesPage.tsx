/*
 * Puts two stopwatches on one page and switches between them by hiding one, not by unmounting it.
 * Both are rendered at all times, so each keeps its state and its running clock when the user
 * changes over. The mode decides which wrapper is hidden and which option carries a ClockMark: the
 * one not on show. The ordering state goes to CyclesMode alone, so its button is there only in
 * that mode.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { labelled } from '../i18n/format';
import { ClockMark } from '../ui/ClockMark';
import { PageView } from '../ui/keptPage';
import { CyclesMode } from './CyclesMode';
import { SimpleStopwatch } from './SimpleStopwatch';

/** Times a process without a stored session: steps over cycles, or plain laps. */
export function TimesPage() {
  const { t } = useTranslation(['recording', 'common']);
  const [mode, setMode] = useState<'arcade' | 'simple'>('arcade');
  // Held here and not in CyclesMode, because the button sits in the page's heading. It outlasts a
  // change of mode: whoever leaves while ordering finds it still on when coming back.
  const [ordering, setOrdering] = useState(false);
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center gap-2">
        <h1 className="flex-1">{t('times.title')}</h1>
        {mode === 'arcade' && (
          <button
            type="button"
            aria-label={ordering ? labelled(t('times.editDone'), t('times.editOrder')) : undefined}
            onClick={() => setOrdering(!ordering)}
            className="btn btn-plain"
          >
            {t(ordering ? 'times.editDone' : 'times.editOrder')}
          </button>
        )}
        <div className="flex w-full rounded-control bg-raised sm:w-auto">
          {(['arcade', 'simple'] as const).map((option) => (
            <button
              key={option}
              type="button"
              aria-pressed={mode === option}
              onClick={() => setMode(option)}
              className="btn btn-plain flex-1"
            >
              {t(option === 'arcade' ? 'times.cycles' : 'times.simple')}
              {mode !== option && <ClockMark view={option} />}
            </button>
          ))}
        </div>
      </div>
      {/* A clock runs on while the other one is shown. */}
      <div hidden={mode !== 'arcade'} className="contents">
        <PageView value="arcade">
          <CyclesMode ordering={ordering} />
        </PageView>
      </div>
      <div hidden={mode !== 'simple'} className="contents">
        <PageView value="simple">
          <SimpleStopwatch t={t} />
        </PageView>
      </div>
    </div>
  );
}
