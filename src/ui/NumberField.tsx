import { IconAlertTriangle } from '@tabler/icons-react';
import { type InputHTMLAttributes, type ReactNode, type Ref, useId, useState } from 'react';
import { isWithin, type Range } from '../db/ranges';
import { readFigure } from '../i18n/durations';
import { fieldText } from '../i18n/format';
import { unitRoom } from './unitRoom';

interface NumberFieldProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange' | 'type'> {
  label: ReactNode;
  value: number | undefined;
  /**
   * Called with each number while it is typed, and with undefined when the field is emptied. Where the text becomes one that
   * says nothing, it gets the value from before.
   */
  onChange: (value: number | undefined) => void;
  unit?: string;
  /** What the field counts in, where the unit stands elsewhere than in the field. */
  countsIn?: string;
  /** Other numbers are refused. */
  range?: Range;
  /** The label is read by assistive technology but not shown. */
  hideLabel?: boolean;
  ref?: Ref<HTMLInputElement>;
}

/**
 * A number field that keeps what is being typed ("0.", "0.0") until it loses the focus, then shows the value it got. A text
 * that it can't take stays there, marked, and no form is sent with it.
 */
export function NumberField({
  label,
  value,
  onChange,
  unit,
  countsIn = unit,
  range,
  hideLabel = false,
  className = '',
  id,
  onBlur,
  ...rest
}: NumberFieldProps) {
  const generatedId = useId();
  const inputId = id ?? generatedId;
  const [typed, setTyped] = useState<{ text: string; before: number | undefined }>();
  const read = (text: string) => {
    const number = readFigure(text, countsIn);
    return number === undefined || !range || isWithin(number, range) ? number : undefined;
  };
  const isUnread = typed !== undefined && typed.text.trim() !== '' && read(typed.text) === undefined;
  // A value that comes from elsewhere takes the place of such a text.
  const draft = isUnread && value !== typed.before ? undefined : typed;
  const isRefused = isUnread && draft !== undefined;
  return (
    <div className={className}>
      <label htmlFor={inputId} className={hideLabel ? 'sr-only' : 'label'}>
        {label}
      </label>
      <div className="relative">
        <input
          id={inputId}
          type="text"
          inputMode="decimal"
          autoComplete="off"
          className={`field tabular-nums ${isRefused ? 'border-bad!' : ''}`}
          style={unit || isRefused ? { paddingRight: unitRoom(unit || '⚠') } : undefined}
          value={draft?.text ?? (value === undefined ? '' : fieldText(value))}
          pattern={isRefused ? '(?!)' : undefined}
          // Unlike React's onChange, this also tells of a key that repeats the one figure it replaces.
          onInput={(event) => {
            const text = event.currentTarget.value;
            const before = draft ? draft.before : value;
            const number = read(text);
            setTyped({ text, before });
            if (number !== undefined || text.trim() === '') onChange(number);
            else if (value !== before) onChange(before);
          }}
          onBlur={(event) => {
            if (!isRefused) setTyped(undefined);
            onBlur?.(event);
          }}
          {...rest}
          aria-invalid={isRefused || rest['aria-invalid']}
        />
        {(unit || isRefused) && (
          <span aria-hidden="true" className="pointer-events-none absolute inset-y-0 right-3 flex items-center text-sm text-soft">
            {isRefused ? <IconAlertTriangle size={18} className="text-bad" /> : unit}
          </span>
        )}
      </div>
    </div>
  );
}
