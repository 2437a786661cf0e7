import { useLayoutEffect, useRef } from 'react';

/**
 * For a field that stores its entry when it loses the focus. Going back takes the whole page away while the field still
 * has it, and no loss is reported; neither is one when the tab is closed, or the phone locked. The entry is stored then
 * too. Gives the reference for the field.
 */
export function useCommitOnLeaving(commit: () => void) {
  const field = useRef<HTMLInputElement>(null);
  const latestCommit = useRef(commit);
  latestCommit.current = commit;
  useLayoutEffect(() => {
    const leave = () => {
      if (document.activeElement === field.current) latestCommit.current();
    };
    const hide = () => document.visibilityState === 'hidden' && leave();
    document.addEventListener('visibilitychange', hide);
    window.addEventListener('pagehide', leave);
    return () => {
      document.removeEventListener('visibilitychange', hide);
      window.removeEventListener('pagehide', leave);
      leave();
    };
  }, []);
  return field;
}
