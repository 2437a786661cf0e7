import { IconHelpCircle } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link, useLocation } from 'react-router';
import { onOwnReload } from '../lib/loadOrReload';
import { readText, removeKey, STORAGE_KEYS, TAB_KEYS, writeText } from '../lib/storage';
import type { AppShellOutletContext } from '../sessions/HomePage';
import { BottomNav } from './BottomNav';
import { CornerButton } from './CornerButton';
import { Header } from './Header';
import { LoadingNote } from './LoadingNote';
import { PageOutlet } from './PageOutlet';
import { useFurtherParts } from './useFurtherParts';
import { useFocusOnPage, usePageTitle } from './usePageChange';
import { useScrollPosition } from './useScrollPosition';

export function AppShell() {
  const { t } = useTranslation('common');
  const [helpOpen, setHelpOpen] = useState(() => readText(TAB_KEYS.helpAsked) !== null);
  const [tutorialOpen, setTutorialOpen] = useState(() => !readText(STORAGE_KEYS.onboarded));
  const { pathname, key: visit } = useLocation();
  const isHome = pathname === '/';
  const parts = useFurtherParts(helpOpen || tutorialOpen || !isHome);
  useScrollPosition();
  usePageTitle();
  const main = useFocusOnPage();

  const isHelpAwaited = helpOpen && !parts;
  useEffect(() => {
    removeKey(TAB_KEYS.helpAsked);
    if (isHelpAwaited) return onOwnReload(() => writeText(TAB_KEYS.helpAsked, '1'));
  }, [isHelpAwaited]);
  const openHelp = () => {
    setHelpOpen(true);
    // Who asks for it may have the document loaded anew once more: Firefox never fetches again what failed once.
    if (!parts) removeKey(TAB_KEYS.reloadedForParts);
  };
  const help = <CornerButton icon={IconHelpCircle} label={t('notes.helpLabel')} onClick={openHelp} />;
  const context: AppShellOutletContext = { openOnboarding: () => setTutorialOpen(true) };

  return (
    <div className="flex min-h-dvh flex-col pl-(--rail) print:block print:pl-0">
      <a
        href="#main-content"
        className="btn btn-primary sr-only focus:not-sr-only focus:fixed focus:top-2 focus:left-2 focus:z-[10000] focus:px-4 focus:py-2"
      >
        {t('appShell.skipToMain')}
      </a>
      <Header onHelp={openHelp} />
      <main
        ref={main}
        id="main-content"
        tabIndex={-1}
        aria-label={t('appShell.mainContent')}
        // On wide screens the round button has its place beside this column.
        className="mx-auto flex w-full max-w-5xl flex-1 flex-col pt-4 pr-[max(--spacing(4),env(safe-area-inset-right))] pb-[calc(var(--tabs)+var(--bar)+2rem)] pl-4 outline-none nav:w-[calc(100%-7rem)] print:w-auto print:max-w-none print:p-px"
      >
        <div className="flex-1">
          <PageOutlet context={context} />
        </div>
        <div className="fit-columns mt-8 justify-center gap-x-2 print:hidden sm:*:flex-none">
          <Link to="/privacy" className="btn btn-plain">
            {t('privacy.title')}
          </Link>
          <Link to="/terms" className="btn btn-plain">
            {t('terms.title')}
          </Link>
        </div>
      </main>
      <BottomNav />
      {isHome && help}
      <LoadingNote key={visit} waits={isHelpAwaited} onClose={() => isHelpAwaited && setHelpOpen(false)} />
      {parts && (
        <>
          <parts.SessionNotesPanel withoutSession={!isHome && help} />
          <parts.HelpPanel
            open={helpOpen}
            onClose={() => setHelpOpen(false)}
            onOpenTutorial={() => {
              setHelpOpen(false);
              setTutorialOpen(true);
            }}
          />
          <parts.OnboardingModal
            open={tutorialOpen}
            onClose={(dontShowAgain) => {
              if (dontShowAgain) writeText(STORAGE_KEYS.onboarded, '1');
              setTutorialOpen(false);
            }}
          />
        </>
      )}
    </div>
  );
}
