/*
 * Supplies the frame and the text fields that forms in the panel share. The frame holds no values
 * itself: its caller passes the fields as children and hears of submit, reset and close through
 * callbacks. Each field ties its label to its input by a generated id and hands on the plain text
 * instead of the event.
 */
import { IconX } from '@tabler/icons-react';
import { type FormEvent, type InputHTMLAttributes, type ReactNode, useId } from 'react';
import { useTranslation } from 'react-i18next';
import { IconButton } from '../ui/IconButton';

interface PanelFormProps {
  heading: string;
  submitLabel: string;
  canSubmit: boolean;
  /**
   * Called once the browser has found all fields valid; a required field left empty or a custom
   * validity message keeps it from being called.
   */
  onSubmit: () => void;
  /** Lets go of what was typed. Closed without that, it comes back. */
  onReset: () => void;
  onClose: () => void;
  children: ReactNode;
}

/** A form that opens within the panel: heading, fields, cancel and submit. */
export function PanelForm({ heading, submitLabel, canSubmit, onSubmit, onReset, onClose, children }: PanelFormProps) {
  const { t } = useTranslation('common');
  const submit = (event: FormEvent) => {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault();
    onSubmit();
  };
  return (
    <form onSubmit={submit} aria-label={heading} className="card flex flex-col gap-4 p-4">
      <div className="flex items-center justify-between gap-2">
        <h4 className="font-semibold">{heading}</h4>
        <IconButton icon={IconX} label={t('actions.close')} onClick={onClose} />
      </div>
      {children}
      <div className="flex flex-wrap justify-end gap-2">
        <button
          type="button"
          className="btn btn-outline"
          onClick={() => {
            // Cancel drops the entries before it closes, whereas the cross in the heading closes
            // and leaves them.
            onReset();
            onClose();
          }}
        >
          {t('actions.cancel')}
        </button>
        <button type="submit" className="btn btn-primary" disabled={!canSubmit}>
          {submitLabel}
        </button>
      </div>
    </form>
  );
}

interface TextFieldProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'onChange'> {
  label: string;
  value: string;
  onChange: (value: string) => void;
}

/**
 * The remaining attributes are spread last and so win over those set here. An id passed in would
 * replace the generated one and part the label from its input.
 */
export function TextField({ label, onChange, ...rest }: TextFieldProps) {
  const id = useId();
  return (
    <div>
      <label htmlFor={id} className="label">
        {label}
      </label>
      <input id={id} className="field" onChange={(event) => onChange(event.target.value)} {...rest} />
    </div>
  );
}

/** The name comes first: it has the focus when the form opens. */
export function NameField(props: Pick<TextFieldProps, 'label' | 'value' | 'onChange'>) {
  return <TextField required autoFocus maxLength={100} {...props} />;
}

/**
 * Takes up to 500 characters and, unlike the name, may stay empty.
 */
export function NotesField({ label, value, onChange }: Pick<TextFieldProps, 'label' | 'value' | 'onChange'>) {
  const id = useId();
  return (
    <div>
      <label htmlFor={id} className="label">
        {label}
      </label>
      <textarea
        id={id}
        className="field"
        rows={2}
        maxLength={500}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
    </div>
  );
}
