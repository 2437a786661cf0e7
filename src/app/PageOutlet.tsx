import { liveQuery } from 'dexie';
import { Activity, Fragment, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { matchPath, useLocation, useOutlet } from 'react-router';
import { db } from '../db/schema';
import { type KeptPart, keepPart, keptParts } from '../lib/keptParts';
import { useEndNotice } from '../sessions/useEndNotice';
import { ErrorBoundary } from '../ui/ErrorBoundary';
import { PagePath } from '../ui/keptPage';

interface Page {
  path: string;
  content: ReactNode;
  /** What it holds while it is out of sight. */
  parts: readonly KeptPart[];
}

/**
 * The page of the address. One that holds something that is stored nowhere, like a running clock, lives on out of sight
 * while others are shown: a tap on the wrong tab must not cost a run. Each one fails alone.
 */
export function PageOutlet({ context }: { context: unknown }) {
  const content = useOutlet(context);
  const { pathname: path } = useLocation();
  const [shown, setShown] = useState<Page>({ path, content, parts: [] });
  const [kept, setKept] = useState<readonly Page[]>([]);

  if (shown.path !== path) {
    const parts = keptParts().filter((part) => part.path === shown.path);
    setShown(kept.find((page) => page.path === path) ?? { path, content, parts: [] });
    setKept([...kept.filter((page) => page.path !== path), ...(parts.length > 0 ? [{ ...shown, parts }] : [])]);
  }
  return [shown, ...kept].map((page) => (
    <Fragment key={page.path}>
      {page !== shown && (
        <StandIn {...page} onGone={() => setKept((others) => others.filter(({ path }) => path !== page.path))} />
      )}
      <Activity mode={page === shown ? 'visible' : 'hidden'}>
        <PagePath value={page.path}>
          <ErrorBoundary>{page === shown ? content : page.content}</ErrorBoundary>
        </PagePath>
      </Activity>
    </Fragment>
  ));
}

/**
 * What a page has entered ends with its effects when it goes out of sight. This one holds the same meanwhile, and tells when
 * the session that the page is about is deleted, or replaced by a backup.
 */
function StandIn({ path, parts, onGone }: Page & { onGone: () => void }) {
  useLayoutEffect(() => {
    const ends = parts.map(keepPart);
    return () => {
      for (const end of ends) end();
    };
  }, [parts]);
  const sessionId = Number(matchPath('/session/:id', path)?.params.id);
  const tellEnd = useEndNotice();
  const latest = useRef({ onGone, tellEnd });
  latest.current = { onGone, tellEnd };
  useEffect(() => {
    if (!sessionId) return;
    let known: { process: string; arrivedAt: number } | undefined;
    const read = async () => {
      const session = await db.sessions.get(sessionId);
      return session && { process: session.prozess, arrivedAt: (await db.sessionArrivals.get(sessionId))?.arrivedAt ?? 0 };
    };
    const following = liveQuery(read).subscribe((session) => {
      if (session && session.arrivedAt === (known ?? session).arrivedAt) {
        known = session;
        return;
      }
      latest.current.onGone();
      // A session that is gone needs no explanation, nor does a form. A backup may have put another one in its place.
      if (session && known && parts.some(({ clock }) => clock)) latest.current.tellEnd(known.process);
    });
    return () => following.unsubscribe();
  }, [sessionId, parts]);
  return null;
}
