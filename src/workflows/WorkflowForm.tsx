import { IconX } from '@tabler/icons-react';
import { type FormEvent, useId, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Workflow } from '../db/types';
import { FieldError } from '../ui/FieldError';
import { IconButton } from '../ui/IconButton';
import { useBusyAction } from '../ui/useBusyAction';

interface WorkflowFormProps {
  /** The workflow to edit; absent for a new one. */
  initial?: Workflow;
  onSubmit: (name: string, description: string) => Promise<void>;
  onCancel: () => void;
}

export function WorkflowForm({ initial, onSubmit, onCancel }: WorkflowFormProps) {
  const { t } = useTranslation(['workflow', 'common']);
  const id = useId();
  const [name, setName] = useState(initial?.name ?? '');
  const [description, setDescription] = useState(initial?.description ?? '');
  const [error, setError] = useState('');
  const { run: submit, busy } = useBusyAction(onSubmit);
  const heading = initial ? t('editWorkflow') : t('createWorkflow');

  function submitForm(event: FormEvent) {
    event.preventDefault();
    if (name.trim()) void submit(name.trim(), description.trim());
    else setError(t('nameRequired'));
  }

  return (
    <form onSubmit={submitForm} aria-label={heading} className="card flex flex-col gap-4 p-4">
      <div className="flex items-center justify-between gap-2">
        <h4 className="font-semibold">{heading}</h4>
        <IconButton icon={IconX} label={t('common:actions.close')} onClick={onCancel} />
      </div>
      <div>
        <label htmlFor={`${id}-name`} className="label">
          {t('name')}
        </label>
        <input
          id={`${id}-name`}
          className="field"
          required
          // biome-ignore lint/a11y/noAutofocus: the form opens on a press and its name comes first
          autoFocus
          maxLength={100}
          value={name}
          onChange={(event) => {
            setName(event.target.value);
            setError('');
          }}
        />
        <FieldError message={error} />
      </div>
      <div>
        <label htmlFor={`${id}-description`} className="label">
          {t('description')}
        </label>
        <textarea
          id={`${id}-description`}
          className="field"
          rows={2}
          maxLength={500}
          value={description}
          onChange={(event) => setDescription(event.target.value)}
        />
      </div>
      <div className="flex flex-wrap justify-end gap-2">
        <button type="button" className="btn btn-outline" onClick={onCancel}>
          {t('common:actions.cancel')}
        </button>
        <button type="submit" className="btn btn-primary" disabled={busy || !name.trim()}>
          {initial ? t('common:actions.save') : t('createWorkflow')}
        </button>
      </div>
    </form>
  );
}
