/*
 * Draws the form for a session's fields, filled from a given session or blank but for the date.
 * The typed values live in useFormValues; each input is bound to them by name, and submitting
 * hands the caller the whole record along with the changed fields. An answer of true resets the
 * form, while false leaves the typed text in place so that it can be sent again. Cancelling resets
 * it too, before the caller hears of it.
 */
import { type ComponentProps, type FormEvent, useEffect, useId, useRef, useState } from 'react';
import { SESSION_FIELDS, type SessionFields } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { DAYS_TO_CHOOSE, localDateKey } from '../lib/dates';
import { entriesOf } from '../lib/records';
import { sanitizeFields } from '../lib/text';
import { FieldError } from '../ui/FieldError';
import { Spinner } from '../ui/Spinner';
import { useFormValues } from '../ui/useFormValues';

interface SessionFormProps {
  /** The session to edit; without it the form is for a new one. */
  initial?: SessionFields;
  /**
   * Saves, and tells whether that went well. Hears of all fields, and of those that were changed here: the others may have changed
   * elsewhere meanwhile.
   */
  onSubmit: (fields: SessionFields, changes: Partial<SessionFields>) => Promise<boolean>;
  onCancel?: () => void;
  /**
   * Disables the submit button; the inputs and the cancel button stay usable meanwhile.
   */
  saving?: boolean;
}

/**
 * The label's key is split off before the rest is spread onto the input, so whatever else stands
 * here has to be an input attribute.
 */
type Input = { labelKey: string } & ComponentProps<'input'>;

/** The fields behind the process, in their order. */
const FURTHER_FIELDS: Record<Exclude<keyof SessionFields, 'prozess'>, Input> = {
  mitarbeiter: { labelKey: 'form.employee' },
  coach: { labelKey: 'form.coach' },
  aufnahmedatum: { labelKey: 'form.date', type: 'date', ...DAYS_TO_CHOOSE },
};

export function SessionForm({ initial, onSubmit, onCancel, saving = false }: SessionFormProps) {
  const { t } = useDomainTranslation(['session', 'common']);
  const id = useId();
  const form = useFormValues(
    (): SessionFields => initial ?? { prozess: '', mitarbeiter: '', coach: '', aufnahmedatum: localDateKey() },
    (fields) => sanitizeFields(fields, SESSION_FIELDS),
  );
  const fields = form.values;
  const [error, setError] = useState('');
  const process = useRef<HTMLInputElement>(null);
  // Runs once, after the first drawing. Focusing would by itself scroll to the input; with that
  // held back, the form as a whole is moved by the least distance that shows it.
  useEffect(() => {
    process.current?.focus({ preventScroll: true });
    process.current?.form?.scrollIntoView({ block: 'nearest' });
  }, []);
  // The name picks the id, the length limit and the value together. For coach the id ends in
  // -coach, and the label's htmlFor has to be built the same way to stay tied to its input.
  const field = (name: keyof SessionFields) => ({
    id: `${id}-${name}`,
    className: 'field',
    maxLength: SESSION_FIELDS[name],
    value: fields[name],
    onChange: (event: { target: { value: string } }) => form.setValues({ ...fields, [name]: event.target.value }),
  });

  const submit = async (event: FormEvent) => {
    event.preventDefault();
    // Checks the record that would be handed on, not the raw text that the input's required
    // attribute looks at.
    if (form.record.prozess === '') setError(t('form.processRequired'));
    else if (await onSubmit(form.record, form.changes)) form.reset();
  };

  return (
    <form onSubmit={submit} className="card grid scroll-mt-2 scroll-mb-4 grid-cols-1 gap-4 p-4 sm:grid-cols-2">
      <div className="sm:col-span-2">
        <label htmlFor={`${id}-prozess`} className="label">
          {t('form.process')}
        </label>
        <input
          {...field('prozess')}
          ref={process}
          required
          autoComplete="off"
          placeholder={t('form.processPlaceholder')}
          onInput={() => setError('')}
          aria-invalid={error !== ''}
          aria-describedby={`${id}-error`}
        />
        <FieldError id={`${id}-error`} message={error} />
      </div>
      {entriesOf(FURTHER_FIELDS).map(([name, { labelKey, ...input }]) => (
        <div key={name}>
          <label htmlFor={`${id}-${name}`} className="label">
            {t(labelKey)}
          </label>
          <input {...field(name)} {...input} />
        </div>
      ))}
      <div className="flex flex-wrap items-end gap-2">
        {onCancel && (
          <button
            type="button"
            onClick={() => {
              form.reset();
              onCancel();
            }}
            className="btn btn-outline"
          >
            {t('common:actions.cancel')}
          </button>
        )}
        <button type="submit" disabled={saving} className="btn btn-primary grow">
          {saving && <Spinner size="sm" />}
          {t(initial ? 'form.save' : 'form.startSession')}
        </button>
      </div>
    </form>
  );
}
