import { type ChangeEvent, useCallback, useEffect, useRef, useState } from 'react';
import { onReturn } from '../lib/leaving';

type TextElement = HTMLInputElement | HTMLTextAreaElement;

/**
 * The properties of a text field that stores every change but shows what is being typed: what is stored may be trimmed
 * or arrive late, and must not move the typist's caret. Without focus the field shows what is stored, or what was typed
 * last where the store answered false. A store that is read back only later answers with the text that will come: until
 * then the field keeps what was typed.
 */
export function useDraft<T extends TextElement = HTMLInputElement>(stored: string, store: (text: string) => unknown) {
  const [draft, setDraft] = useState<string | null>(null);
  const lastAnswer = useRef<unknown>(undefined);
  const shown = useRef({ text: stored, onChange: () => {} });
  /** What was stored before the last text. It may still be on its way here. */
  const earlier = useRef(new Set<string>()).current;
  useEffect(() => {
    shown.current.text = stored;
    shown.current.onChange();
  }, [stored]);
  const storeAndRead = async (typed: string) => {
    const { current } = shown;
    earlier.add(current.text);
    const text = await store(typed);
    if (typeof text !== 'string') return text;
    earlier.add(text);
    while (current.text !== text && earlier.has(current.text)) {
      await new Promise<void>((resolve) => {
        current.onChange = resolve;
      });
    }
  };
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
      lastAnswer.current = storeAndRead(event.target.value);
    },
    onBlur: showStored,
  };
}
