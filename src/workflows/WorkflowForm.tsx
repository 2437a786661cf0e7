import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Workflow } from '../db/types';
import { FieldError } from '../ui/FieldError';
import { useBusyAction } from '../ui/useBusyAction';
import { useFormValues } from '../ui/useFormValues';
import { NameField, NotesField, PanelForm } from './PanelForm';

type WorkflowTexts = Pick<Workflow, 'name' | 'description'>;

interface WorkflowFormProps {
  /** The workflow to edit; absent for a new one. */
  initial?: Workflow;
  /** Hears of both texts, and of those that were changed here: the other may have changed elsewhere meanwhile. */
  onSubmit: (texts: WorkflowTexts, changes: Partial<WorkflowTexts>) => Promise<void>;
  onCancel: () => void;
}

export function WorkflowForm({ initial, onSubmit, onCancel }: WorkflowFormProps) {
  const { t } = useTranslation(['workflow', 'common']);
  const form = useFormValues(
    () => ({ name: initial?.name ?? '', description: initial?.description ?? '' }),
    ({ name, description }) => ({ name: name.trim(), description: description.trim() }),
  );
  const typed = form.values;
  const [error, setError] = useState('');
  const { run: save, busy } = useBusyAction(onSubmit);

  const submit = async () => {
    if (!form.record.name) setError(t('nameRequired'));
    else if (await save(form.record, form.changes)) form.reset();
  };

  return (
    <PanelForm
      heading={initial ? t('editWorkflow') : t('createWorkflow')}
      submitLabel={initial ? t('common:actions.save') : t('createWorkflow')}
      canSubmit={!busy && form.record.name !== ''}
      onSubmit={submit}
      onReset={form.reset}
      onClose={onCancel}
    >
      <div>
        <NameField
          label={t('name')}
          value={typed.name}
          onChange={(name) => {
            form.setValues({ ...typed, name });
            setError('');
          }}
        />
        <FieldError message={error} />
      </div>
      <NotesField
        label={t('description')}
        value={typed.description}
        onChange={(description) => form.setValues({ ...typed, description })}
      />
    </PanelForm>
  );
}
