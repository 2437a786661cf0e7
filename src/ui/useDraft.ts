import { type ChangeEvent, useState } from 'react';

type TextElement = HTMLInputElement | HTMLTextAreaElement;

/**
 * The properties of a text field that stores every change but shows what is being typed: what is stored may be trimmed
 * or arrive late, and must not move the typist's caret. Without focus the field shows what is stored.
 */
export function useDraft<T extends TextElement = HTMLInputElement>(stored: string, store: (text: string) => void) {
  const [draft, setDraft] = useState<string | null>(null);
  return {
    value: draft ?? stored,
    onChange: (event: ChangeEvent<T>) => {
      setDraft(event.target.value);
      store(event.target.value);
    },
    onBlur: () => setDraft(null),
  };
}
