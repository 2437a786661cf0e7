import { useEffect, useLayoutEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useSearchParams } from 'react-router';
import { useSession } from '../db/live';
import { NAV_ITEMS } from './navigation';
import { getNotesSessionId } from './notes';

const PAGE_NAMES: Readonly<Record<string, string | undefined>> = {
  ...Object.fromEntries(NAV_ITEMS.map(({ path, labelKey }) => [path, labelKey])),
  '/stopwatch': 'nav.times',
  '/privacy': 'privacy.title',
  '/terms': 'terms.title',
};

/** The window is called after the recording that its address is about, as the page's heading is, and after the page. */
export function usePageTitle() {
  const { t } = useTranslation(['common', 'session']);
  const { pathname } = useLocation();
  const [query] = useSearchParams();
  const session = useSession(getNotesSessionId(pathname, query));
  const page = pathname.startsWith('/session/') ? 'nav.recording' : PAGE_NAMES[pathname];
  const names = [session && (session.prozess || t('session:card.noName')), page && t(page), 'Quorvanta'];
  const title = names.filter(Boolean).join(' – ');
  useEffect(() => {
    document.title = title;
  }, [title]);
}

/**
 * Another page is read from its beginning: the focus goes there from a link in the page before, and from where that was.
 * In the header it stays, for the next page to be chosen.
 */
export function useFocusOnPage() {
  const { pathname } = useLocation();
  const main = useRef<HTMLElement>(null);
  const shown = useRef(pathname);
  useLayoutEffect(() => {
    if (shown.current === pathname) return;
    shown.current = pathname;
    const { activeElement, body } = document;
    if (activeElement === body || main.current?.contains(activeElement)) main.current?.focus({ preventScroll: true });
  }, [pathname]);
  return main;
}
