import { type RefObject, useEffect } from 'react';
import { focusableIn } from '../ui/useFocusTrap';

/**
 * Another card or slide begins at its top. And a control that vanished with the last one has dropped the focus to the page
 * behind, where Tab no longer finds the dialog: the new heading takes it.
 */
export function useNewView(content: RefObject<HTMLElement | null>, shown: string) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is shown tells when to look
  useEffect(() => {
    const dialog = content.current?.closest<HTMLElement>('[role="dialog"]');
    if (!content.current || !dialog) return;
    (content.current.closest('[role="tabpanel"]') ?? dialog).scrollTo(0, 0);
    if (document.activeElement !== document.body) return;
    (content.current.querySelector<HTMLElement>('h3[tabindex]') ?? focusableIn(dialog)[0])?.focus();
  }, [content, shown]);
}
