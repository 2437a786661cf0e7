import { type InputHTMLAttributes, type ReactNode, type Ref, useId, useState } from 'react';
import { fieldText } from '../i18n/format';
import { readNumber } from '../lib/numbers';
import { unitRoom } from './unitRoom';

interface NumberFieldProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange' | 'type'> {
  label: ReactNode;
  value: number | undefined;
  /** Called with each number while it is typed, and with undefined when the field is emptied; not for other texts. */
  onChange: (value: number | undefined) => void;
  unit?: string;
  /** The label is read by assistive technology but not shown. */
  hideLabel?: boolean;
  ref?: Ref<HTMLInputElement>;
}

/** A number field that keeps what is being typed ("0.", "0.0") until it loses the focus, then shows the value it got. */
export function NumberField({
  label,
  value,
  onChange,
  unit,
  hideLabel = false,
  className = '',
  id,
  onBlur,
  ...rest
}: NumberFieldProps) {
  const generatedId = useId();
  const inputId = id ?? generatedId;
  const [draft, setDraft] = useState<string | null>(null);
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
          className="field tabular-nums"
          style={unit ? { paddingRight: unitRoom(unit) } : undefined}
          value={draft ?? (value === undefined ? '' : fieldText(value))}
          // Unlike React's onChange, this also tells of a key that repeats the one figure it replaces.
          onInput={(event) => {
            const text = event.currentTarget.value;
            const number = readNumber(text);
            setDraft(text);
            if (number !== undefined || text.trim() === '') onChange(number);
          }}
          onBlur={(event) => {
            setDraft(null);
            onBlur?.(event);
          }}
          {...rest}
        />
        {unit && (
          <span aria-hidden="true" className="pointer-events-none absolute inset-y-0 right-3 flex items-center text-sm text-soft">
            {unit}
          </span>
        )}
      </div>
    </div>
  );
}
