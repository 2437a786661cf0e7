export interface SelectOption {
  value: string;
  label: string;
  disabled?: boolean;
}

export interface SelectOptionGroup {
  group: string;
  options: readonly SelectOption[];
}

/** What a key pressed on a dropdown does: the list stands open or closed afterwards, and a choice may be made. */
export interface DropdownMove {
  open: boolean;
  choose?: string;
}

/** The next state of a dropdown whose list is open or closed, or null for a key that is not its business. */
export function moveByKey(key: string, open: boolean, value: string, choices: readonly SelectOption[]): DropdownMove | null {
  if (key === 'Enter' || key === ' ') return { open: !open };
  if (!open) return key === 'ArrowDown' ? { open: true } : null;
  if (key !== 'ArrowDown' && key !== 'ArrowUp') return null;

  const enabled = choices.filter((choice) => !choice.disabled).map((choice) => choice.value);
  const position = enabled.indexOf(value);
  const next = key === 'ArrowDown' ? enabled[position + 1] : enabled[position === -1 ? enabled.length - 1 : position - 1];
  return { open: true, choose: next ?? (key === 'ArrowDown' ? enabled[0] : enabled.at(-1)) };
}
