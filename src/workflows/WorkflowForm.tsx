import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Workflow } from '../db/types';
import { changedFields } from '../lib/records';
import { FieldError } from '../ui/FieldError';
import { useKeptPage } from '../ui/keptPage';
import { useBusyAction } from '../ui/useBusyAction';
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
  const [opened] = useState({ name: initial?.name ?? '', description: initial?.description ?? '' });
  const [typed, setTyped] = useState(opened);
  useKeptPage(typed !== opened);
  const [error, setError] = useState('');
  const { run: save, busy } = useBusyAction(onSubmit);

  const submit = async () => {
    const texts = { name: typed.name.trim(), description: typed.description.trim() };
    if (!texts.name) setError(t('nameRequired'));
    else if (await save(texts, changedFields(opened, texts))) setTyped(opened);
  };

  return (
    <PanelForm
      heading={initial ? t('editWorkflow') : t('createWorkflow')}
      submitLabel={initial ? t('common:actions.save') : t('createWorkflow')}
      canSubmit={!busy && typed.name.trim() !== ''}
      onSubmit={submit}
      onReset={() => setTyped(opened)}
      onClose={onCancel}
    >
      <div>
        <NameField
          label={t('name')}
          value={typed.name}
          onChange={(name) => {
            setTyped({ ...typed, name });
            setError('');
          }}
        />
        <FieldError message={error} />
      </div>
      <NotesField
        label={t('description')}
        value={typed.description}
        onChange={(description) => setTyped({ ...typed, description })}
      />
    </PanelForm>
  );
}
