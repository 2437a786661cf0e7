import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Workflow } from '../db/types';
import { FieldError } from '../ui/FieldError';
import { useBusyAction } from '../ui/useBusyAction';
import { NameField, NotesField, PanelForm } from './PanelForm';

interface WorkflowFormProps {
  /** The workflow to edit; absent for a new one. */
  initial?: Workflow;
  onSubmit: (name: string, description: string) => Promise<void>;
  onCancel: () => void;
}

export function WorkflowForm({ initial, onSubmit, onCancel }: WorkflowFormProps) {
  const { t } = useTranslation(['workflow', 'common']);
  const [name, setName] = useState(initial?.name ?? '');
  const [description, setDescription] = useState(initial?.description ?? '');
  const [error, setError] = useState('');
  const { run: submit, busy } = useBusyAction(onSubmit);

  return (
    <PanelForm
      heading={initial ? t('editWorkflow') : t('createWorkflow')}
      submitLabel={initial ? t('common:actions.save') : t('createWorkflow')}
      canSubmit={!busy && name.trim() !== ''}
      onSubmit={() => {
        if (name.trim()) void submit(name.trim(), description.trim());
        else setError(t('nameRequired'));
      }}
      onCancel={onCancel}
    >
      <div>
        <NameField
          label={t('name')}
          value={name}
          onChange={(typed) => {
            setName(typed);
            setError('');
          }}
        />
        <FieldError message={error} />
      </div>
      <NotesField label={t('description')} value={description} onChange={setDescription} />
    </PanelForm>
  );
}
