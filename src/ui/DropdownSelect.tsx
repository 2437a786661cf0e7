import { IconChevronDown } from '@tabler/icons-react';
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react';
import { labelled } from '../i18n/format';
import { moveByKey, type SelectOption, type SelectOptionGroup } from './choices';
import { useDismiss } from './useDismiss';

interface DropdownSelectProps {
  /** Stands muted before the label, followed by a colon. */
  prefix?: string;
  /** The text of the closed control: the label of the current value. */
  label: string;
  /** Id of the element that names the control, where one stands beside it. */
  labelledBy?: string;
  align?: 'left' | 'right';
  value: string;
  onChange: (value: string) => void;
  options?: readonly SelectOption[];
  groups?: readonly SelectOptionGroup[];
  disabled?: boolean;
  /** Looks like a form field and spans its container; otherwise a small text button. */
  fullWidth?: boolean;
  /** In pixels, where the browser's own text has 16. */
  textSize?: number;
}

const inRem = (pixels: number) => `${pixels / 16}rem`;

/** A choice list that opens below its control. The arrow keys choose at once and leave the list open. */
export function DropdownSelect({
  prefix,
  label,
  labelledBy,
  align = 'left',
  value,
  onChange,
  options = [],
  groups = [],
  disabled = false,
  fullWidth = false,
  textSize = 11,
}: DropdownSelectProps) {
  const controlId = useId();
  const listId = useId();
  const root = useRef<HTMLDivElement>(null);
  const control = useRef<HTMLButtonElement>(null);
  const list = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  // What the arrow keys reached. The caller may have to store it first, and the next key must not wait for that.
  const [reached, setReached] = useState<string | null>(null);
  const choices = [...options, ...groups.flatMap((group) => group.options)];
  const current = (open ? reached : null) ?? value;

  const toggle = () => {
    control.current?.focus();
    setReached(null);
    setOpen(!open);
  };

  const pressKey = (event: KeyboardEvent) => {
    const move = moveByKey(event.key, open, current, choices);
    if (!move) return;
    event.preventDefault();
    if (move.open !== open) toggle();
    if (move.choose === undefined) return;
    setReached(move.choose);
    onChange(move.choose);
  };

  const choose = (choice: string) => {
    setOpen(false);
    control.current?.focus();
    onChange(choice);
  };

  useDismiss(root, open, () => {
    // The focus would be lost with the list.
    if (list.current?.contains(document.activeElement)) control.current?.focus();
    setOpen(false);
  });
  useEffect(() => {
    if (!open) return;
    list.current?.scrollIntoView?.({ block: 'nearest' });
  }, [open]);

  const choicesOf = (entries: readonly SelectOption[]) =>
    entries.map((entry) => (
      <Choice key={entry.value} {...entry} selected={entry.value === current} onChoose={() => choose(entry.value)} />
    ));

  return (
    <div
      ref={root}
      className={`relative ${fullWidth ? 'w-full' : 'min-w-0'} ${prefix || fullWidth ? '' : 'print:hidden'}`}
      style={{ fontSize: inRem(textSize) }}
    >
      <button
        ref={control}
        type="button"
        id={controlId}
        disabled={disabled}
        aria-expanded={open}
        aria-haspopup="listbox"
        aria-controls={open ? listId : undefined}
        aria-labelledby={labelledBy ? `${labelledBy} ${controlId}` : undefined}
        className={
          fullWidth
            ? 'field flex items-center gap-2 text-left'
            : 'flex min-h-11 max-w-full items-center gap-1 rounded-control px-1.5 font-medium text-ink enabled:hover:bg-raised disabled:opacity-50'
        }
        style={{ fontSize: 'inherit' }}
        onClick={toggle}
        onKeyDown={pressKey}
        // Some browsers press a button when the space bar is let go, whatever became of the key's going down.
        onKeyUp={(event) => event.key === ' ' && event.preventDefault()}
      >
        {prefix && <span className="text-soft">{labelled(prefix)}</span>}
        <span className="min-w-0 flex-1 break-words hyphens-auto">
          {current === value ? label : choices.find((choice) => choice.value === current)?.label}
        </span>
        <IconChevronDown
          size={14}
          aria-hidden
          className={`flex-none text-soft transition-transform ${open ? 'rotate-180' : ''}`}
        />
      </button>
      {open && (
        <div
          ref={list}
          id={listId}
          role="listbox"
          aria-labelledby={labelledBy ?? controlId}
          aria-activedescendant={`opt-${current}`}
          tabIndex={0}
          onKeyDown={pressKey}
          className={`dropdown-list absolute scroll-mb-6 top-full z-30 mt-1 max-h-64 overflow-y-auto rounded-control border p-1 ${
            fullWidth ? 'inset-x-0' : `w-max min-w-[180px] max-w-[min(320px,80vw)] ${align === 'right' ? 'right-0' : 'left-0'}`
          }`}
        >
          {choicesOf(options)}
          {groups.map(({ group, options: entries }) => (
            // biome-ignore lint/a11y/useSemanticElements: a fieldset has no place in a list box
            <div key={group} role="group" aria-label={group}>
              <div
                aria-hidden
                className="px-2 pt-2 pb-1 font-semibold text-soft uppercase tracking-wide"
                style={{ fontSize: inRem(fullWidth ? 11 : 10) }}
              >
                {group}
              </div>
              {choicesOf(entries)}
            </div>
          ))}
        </div>
      )}
    </div>
  );
}

interface ChoiceProps extends SelectOption {
  selected: boolean;
  onChoose: () => void;
}

function Choice({ value, label, disabled = false, selected, onChoose }: ChoiceProps) {
  const button = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    if (selected) button.current?.scrollIntoView?.({ block: 'nearest' });
  }, [selected]);
  return (
    <button
      ref={button}
      type="button"
      id={`opt-${value}`}
      role="option"
      aria-selected={selected}
      tabIndex={-1}
      disabled={disabled}
      className={`block min-h-11 w-full rounded-control px-2 py-1 text-left disabled:cursor-not-allowed disabled:text-soft ${
        selected ? 'bg-raised font-semibold text-primary' : 'enabled:hover:bg-raised'
      }`}
      onClick={onChoose}
    >
      {label}
    </button>
  );
}
