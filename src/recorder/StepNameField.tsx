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

/** The name in a row of steps, which can be typed over. */
export function StepNameField({ name, position, placeholder, onChange }: StepNameFieldProps) {
  const { t } = useTranslation('recording');
  const draft = useDraft(displayStepName(name, t), onChange);
  return (
    <input
      className="min-h-11 min-w-0 flex-1 rounded-control bg-transparent px-2 text-base text-ellipsis placeholder:text-soft"
      aria-label={t('stepRow.nameAria', { nr: position })}
      placeholder={placeholder}
      autoComplete="off"
      maxLength={100}
      {...nameField}
      {...draft}
    />
  );
}
