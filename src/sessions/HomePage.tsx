import { IconSearch } from '@tabler/icons-react';
import { useCallback, useState } from 'react';
import { flushSync } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate, useOutletContext } from 'react-router';
import { Dashboard } from '../dashboard/Dashboard';
import { readHomeRecords } from '../dashboard/dashboardData';
import { usePageQuery } from '../db/live';
import { createSession, deleteSession } from '../db/sessions';
import type { SessionFields } from '../db/types';
import { ownWord } from '../i18n/ownWord';
import { askConfirm } from '../ui/ask';
import { onFirstTap } from '../ui/onFirstTap';
import { useBusyAction } from '../ui/useBusyAction';
import { useFailureToast } from '../ui/useFailureToast';
import { DataActions } from './DataActions';
import { filterSessions } from './filter';
import { SessionForm } from './SessionForm';
import { SessionList } from './SessionList';
import { TargetBanner, TargetDialog } from './TargetHint';
import './home.css';

/** What the shell hands to the page of the current route. */
export interface AppShellOutletContext {
  openOnboarding: () => void;
}

/** From this many sessions on there is a search field. */
const SEARCHED_FROM = 4;

/** By history entry: what was searched for. Going back finds the list as it was left. */
const searches = new Map<string, string>();

export function SessionsHomePage() {
  const { t } = useTranslation(['session', 'common']);
  const { openOnboarding } = useOutletContext<AppShellOutletContext>();
  const navigate = useNavigate();
  const reportFailure = useFailureToast('actions.delete');
  const records = usePageQuery(readHomeRecords);
  const [opened, setOpened] = useState<'form' | 'targetDialog'>();
  const { key } = useLocation();
  const [search, setSearch] = useState(() => searches.get(key) ?? '');

  const creation = useBusyAction(async (fields: SessionFields) => {
    const id = await createSession(fields);
    // At once, or the page would be kept for what was typed.
    flushSync(() => setOpened(undefined));
    navigate(`/session/${id}`);
  });
  const askAndDelete = useCallback(
    (id: number) => {
      if (askConfirm(t('common:confirm.deleteSession'))) deleteSession(id).catch(reportFailure);
    },
    [t, reportFailure],
  );

  const { sessions, reflections } = records;
  // Whoever never coached has no target condition yet.
  const targetMissing = reflections.length === 0;

  return (
    <div className="flex flex-col gap-4">
      <Dashboard records={records} />

      <div className="flex flex-wrap items-center gap-x-3 gap-y-2 [reading-flow:flex-visual]">
        <h1 className="flex-1">{ownWord('Sessions', 'common:nav.sessions')}</h1>
        <DataActions />
        {/* The open form has its own buttons. */}
        {opened !== 'form' && (
          <div data-leads-on className="start-bar">
            <button
              type="button"
              onClick={onFirstTap(() => setOpened(targetMissing ? 'targetDialog' : 'form'))}
              className="btn btn-primary"
            >
              {t('home.newSession')}
            </button>
          </div>
        )}
      </div>

      {/* While it holds text the field stays, or the sessions it filters out could not be found again. */}
      {(sessions.length >= SEARCHED_FROM || search !== '') && (
        <div className="relative print:hidden">
          <IconSearch size={18} aria-hidden className="absolute top-3.5 left-3 text-soft" />
          <input
            type="search"
            aria-label={t('home.searchPlaceholder')}
            placeholder=" "
            className="field peer pr-2 pl-9"
            value={search}
            onChange={(event) => {
              setSearch(event.target.value);
              searches.set(key, event.target.value);
            }}
          />
          {/* Unlike a placeholder, the hint may take a second line. */}
          <span
            aria-hidden="true"
            className="pointer-events-none absolute inset-y-0 right-2 left-9 hidden items-center text-[clamp(0.75rem,3.4vw,1rem)] leading-tight text-soft peer-placeholder-shown:flex"
          >
            {t('home.searchPlaceholder')}
          </span>
        </div>
      )}

      {targetMissing && <TargetBanner />}

      {opened === 'targetDialog' && <TargetDialog onProceed={() => setOpened('form')} onClose={() => setOpened(undefined)} />}
      {opened === 'form' && <SessionForm onSubmit={creation.run} onCancel={() => setOpened(undefined)} saving={creation.busy} />}

      <SessionList sessions={filterSessions(sessions, search)} onDelete={askAndDelete} />

      {sessions.length === 0 && (
        <div className="card flex flex-col items-center gap-2 p-6 text-center">
          <h2 className="text-xl font-bold">{t('home.emptyTitle')}</h2>
          <p className="text-soft">{t('home.emptySubtitle')}</p>
          <button type="button" onClick={openOnboarding} className="btn btn-go mt-2">
            {t('home.emptyAction')}
          </button>
        </div>
      )}
    </div>
  );
}
