import { useLayoutEffect, useRef } from 'react';

/**
 * For a field that stores its entry when it loses the focus. Going back takes the whole page away while the field still
 * has it, and no loss is reported: the entry is stored then too. Gives the reference for the field.
 */
export function useCommitOnLeaving(commit: () => void) {
  const field = useRef<HTMLInputElement>(null);
  const latestCommit = useRef(commit);
  latestCommit.current = commit;
  useLayoutEffect(
    () => () => {
      if (document.activeElement === field.current) latestCommit.current();
    },
    [],
  );
  return field;
}
