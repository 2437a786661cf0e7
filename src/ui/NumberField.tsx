import { type InputHTMLAttributes, type ReactNode, useId, useState } from 'react';

interface NumberFieldProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange' | 'type'> {
  label: ReactNode;
  value: number | undefined;
  /** Called with each readable number while it is typed, and with undefined when the field holds none. */
  onChange: (value: number | undefined) => void;
  unit?: string;
  /** How the typed text is read, as a plain number if not given. */
  parse?: (text: string) => number | undefined;
  /** The label is read by assistive technology but not shown. */
  hideLabel?: boolean;
}

/** The number in a typed text, with a decimal point or comma; undefined when there is none. */
export function parseNumber(text: string): number | undefined {
  const trimmed = text.trim().replace(',', '.');
  const value = Number(trimmed);
  return trimmed === '' || !Number.isFinite(value) ? undefined : value;
}

/** The amount in a typed text, with or without marks between the thousands: "52.000", "52,000", "52 000", "1.234,50". */
export function parseAmount(text: string): number | undefined {
  return parseNumber(text.replace(/(\d)[.,\s](?=\d{3}(?!\d))/g, '$1'));
}

/** A number field that keeps what is being typed ("0.", "0.0") until it loses the focus, then shows the value it got. */
export function NumberField({
  label,
  value,
  onChange,
  unit,
  parse = parseNumber,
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
          className={`field tabular-nums ${unit ? 'pr-12' : ''}`}
          value={draft ?? (value === undefined ? '' : String(value))}
          // Unlike React's onChange, this also tells of a key that repeats the one figure it replaces.
          onInput={(event) => {
            setDraft(event.currentTarget.value);
            onChange(parse(event.currentTarget.value));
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
