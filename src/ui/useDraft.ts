import { type ChangeEvent, useCallback, useEffect, useRef, useState } from 'react';
import { onReturn } from '../lib/leaving';

type TextElement = HTMLInputElement | HTMLTextAreaElement;

/**
 * The properties of a text field that stores every change but shows what is being typed: what is stored may be trimmed
 * or arrive late, and must not move the typist's caret. Without focus the field shows what is stored, or what was typed
 * last where the store answered false.
 */
export function useDraft<T extends TextElement = HTMLInputElement>(stored: string, store: (text: string) => unknown) {
  const [draft, setDraft] = useState<string | null>(null);
  const lastAnswer = useRef<unknown>(undefined);
  const showStored = useCallback(async () => {
    const answer = lastAnswer.current;
    // Meanwhile the user may be typing here again.
    if ((await answer) !== false && lastAnswer.current === answer) setDraft(null);
  }, []);
  // It may have changed while the page was left, and the field may have the focus all the same.
  useEffect(() => onReturn(showStored), [showStored]);
  return {
    value: draft ?? stored,
    onChange: (event: ChangeEvent<T>) => {
      setDraft(event.target.value);
      lastAnswer.current = store(event.target.value);
    },
    onBlur: showStored,
  };
}
