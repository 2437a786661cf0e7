import { type ChangeEvent, useRef, useState } from 'react';

type TextElement = HTMLInputElement | HTMLTextAreaElement;

/**
 * The properties of a text field that stores every change but shows what is being typed: what is stored may be trimmed
 * or arrive late, and must not move the typist's caret. Without focus the field shows what is stored, or what was typed
 * last where the store answered false.
 */
export function useDraft<T extends TextElement = HTMLInputElement>(stored: string, store: (text: string) => unknown) {
  const [draft, setDraft] = useState<string | null>(null);
  const refused = useRef(false);
  return {
    value: draft ?? stored,
    onChange: async (event: ChangeEvent<T>) => {
      const text = event.target.value;
      setDraft(text);
      refused.current = (await store(text)) === false;
      // The answer may come after the field was left.
      if (refused.current) setDraft((newer) => newer ?? text);
    },
    onBlur: () => {
      if (!refused.current) setDraft(null);
    },
  };
}
