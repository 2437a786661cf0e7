import { useDomainTranslation } from '../i18n/domain';
import { fieldText } from '../i18n/format';
import { clampNumber, roundTo } from '../lib/format';
import { NumberField } from '../ui/NumberField';
import { DEMO_LOOK, selectAll } from './demoField';

interface CalcNumberFieldProps {
  label: string;
  unit?: string;
  value: number;
  /** Otherwise the field stays empty, except in the demo. */
  isEntered: boolean;
  /** Gets the number within its range; undefined from a field that was emptied. */
  onChange?: (value: number | undefined) => void;
  onFocus?: () => void;
  /** Marks the fields that matter most. */
  highlight?: boolean;
  planned?: boolean;
  isDemo?: boolean;
  placeholder?: number;
  readOnly?: boolean;
  min?: number;
  max?: number;
}

function look({ highlight, isDemo, readOnly }: CalcNumberFieldProps, outOfRange: boolean): string {
  if (outOfRange) return '[&_input]:border-bad';
  if (readOnly) return '[&_input]:border-transparent [&_input]:text-soft';
  if (highlight) return '[&_input]:border-primary [&_input]:bg-primary/10';
  return isDemo ? DEMO_LOOK : '';
}

/** A figure of the calculator. */
export function CalcNumberField(props: CalcNumberFieldProps) {
  const {
    label,
    unit,
    value,
    isEntered,
    onChange,
    onFocus,
    planned,
    isDemo,
    placeholder,
    readOnly,
    min = 0,
    max = Infinity,
  } = props;
  const { t } = useDomainTranslation('calculator');
  const outOfRange = !readOnly && value !== 0 && (value < min || value > max);
  return (
    <NumberField
      label={
        <>
          {label}
          {unit && ` (${unit})`}
          {planned && <em> ({t('calc.planned')})</em>}
        </>
      }
      className={`flex flex-col justify-end break-words hyphens-auto ${look(props, outOfRange)}`}
      value={isEntered || isDemo ? roundTo(value, 4) : undefined}
      onChange={(typed) => onChange?.(typed === undefined ? undefined : clampNumber(typed, min, max))}
      countsIn={unit}
      onFocus={(event) => {
        if (isDemo && !readOnly) selectAll(event);
        onFocus?.();
      }}
      placeholder={placeholder === undefined ? ' ' : fieldText(placeholder)}
      readOnly={readOnly}
      aria-invalid={outOfRange || undefined}
    />
  );
}
