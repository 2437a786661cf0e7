import { useTranslation } from 'react-i18next';
import { useDraft } from '../ui/useDraft';
import { nameField } from './nameField';
import { displayStepName } from './stepNames';

interface StepNameFieldProps {
  name: string;
  /** The step's place in the list, from 1. */
  position: number;
  placeholder: string;
  /** An answer of false keeps the text in its field. */
  onChange: (text: string) => unknown;
}

/** The name in a row of steps, on up to two lines, which can be typed over. */
export function StepNameField({ name, position, placeholder, onChange }: StepNameFieldProps) {
  const { t } = useTranslation('recording');
  const draft = useDraft<HTMLTextAreaElement>(displayStepName(name, t), (text) => onChange(text.replaceAll('\n', ' ')));
  return (
    <span className="relative flex min-h-11 min-w-0 flex-1 items-center">
      <textarea
        rows={1}
        className="peer absolute inset-0 w-full resize-none content-center rounded-control bg-transparent py-px pl-2 leading-tight placeholder:text-soft not-focus:not-placeholder-shown:opacity-0"
        aria-label={t('stepRow.nameAria', { nr: position })}
        placeholder={placeholder}
        autoComplete="off"
        maxLength={100}
        {...nameField}
        {...draft}
      />
      {/* Makes room for the lines of the name. */}
      <span
        aria-hidden
        data-name={draft.value}
        className="ml-2 line-clamp-2 py-px leading-tight break-words hyphens-auto peer-focus:invisible before:content-[attr(data-name)]"
      />
    </span>
  );
}
