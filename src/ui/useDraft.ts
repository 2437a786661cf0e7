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
  /** What stood here before the draft, and the store's answer to each text since. */
  const answers = useRef<unknown[]>([]);
  /** What may still be read back after the field was left; the last of it stays. */
  const [coming, setComing] = useState<unknown[]>();
  if (coming && (coming.at(-1) === stored || !coming.includes(stored))) {
    setComing(undefined);
    setDraft(null);
  }

  const showStored = useCallback(async () => {
    const { current } = answers;
    const texts = await Promise.all(current);
    const last = texts.at(-1);
    // Meanwhile the user may be typing here again.
    if (last !== false && answers.current === current) setComing(typeof last === 'string' ? texts : []);
  }, []);
  // It may have changed while the page was left, and the field may have the focus all the same.
  useEffect(() => onReturn(showStored), [showStored]);
  return {
    value: draft ?? stored,
    onChange: ({ target }: ChangeEvent<T>) => {
      answers.current = [...(draft === null ? [stored] : answers.current), store(target.value)];
      setDraft(target.value);
      setComing(undefined);
    },
    onBlur: showStored,
  };
}
