import { Activity, type ReactNode, useState } from 'react';
import { useLocation, useOutlet } from 'react-router';
import { KeptParts } from '../ui/keptPage';

interface Page {
  path: string;
  content: ReactNode;
  keptParts: Set<string>;
}

/**
 * The page of the address. One that holds a running clock, or times that nobody has saved yet, lives on out of sight while
 * others are shown: a tap on the wrong tab must not cost a run.
 */
export function PageOutlet({ context }: { context: unknown }) {
  const content = useOutlet(context);
  const { pathname: path } = useLocation();
  const [shown, setShown] = useState<Page>(() => ({ path, content, keptParts: new Set() }));
  const [kept, setKept] = useState<readonly Page[]>([]);

  if (shown.path !== path) {
    setShown(kept.find((page) => page.path === path) ?? { path, content, keptParts: new Set() });
    setKept([...kept.filter((page) => page.path !== path), ...(shown.keptParts.size > 0 ? [shown] : [])]);
  }
  return [shown, ...kept].map((page) => (
    <Activity key={page.path} mode={page === shown ? 'visible' : 'hidden'}>
      <KeptParts value={page.keptParts}>{page === shown ? content : page.content}</KeptParts>
    </Activity>
  ));
}
