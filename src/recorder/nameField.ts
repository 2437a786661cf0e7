import type { FocusEvent, KeyboardEvent } from 'react';
import { defaultStepNumber } from './stepNames';

/** Names have a limit, figures beside them have none. */
const NAME_FIELDS = '[maxlength]';

type NameField = HTMLInputElement | HTMLTextAreaElement;

/** What fields for names share: a default name makes way for the first key, and Enter leads to the next field. */
export const nameField = {
  enterKeyHint: 'next',
  onFocus: ({ target }: FocusEvent<NameField>) => {
    if (defaultStepNumber(target.value) !== undefined) target.select();
  },
  onKeyDown: (event: KeyboardEvent<NameField>) => {
    // Some languages are typed with an Enter at the end of each word.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
    const fields = Array.from(event.currentTarget.closest('form, section')?.querySelectorAll<HTMLElement>(NAME_FIELDS) ?? []);
    const next = fields[fields.indexOf(event.currentTarget) + 1];
    // The last one sends its form.
    if (!next && event.currentTarget.form) return;
    event.preventDefault();
    next?.focus();
  },
} as const;
