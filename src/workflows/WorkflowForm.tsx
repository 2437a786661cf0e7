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
  const [name, setName] = useState(opened.name);
  const [description, setDescription] = useState(opened.description);
  useKeptPage(name !== opened.name || description !== opened.description);
  const [error, setError] = useState('');
  const { run: submit, busy } = useBusyAction(onSubmit);

  return (
    <PanelForm
      heading={initial ? t('editWorkflow') : t('createWorkflow')}
      submitLabel={initial ? t('common:actions.save') : t('createWorkflow')}
      canSubmit={!busy && name.trim() !== ''}
      onSubmit={() => {
        const texts = { name: name.trim(), description: description.trim() };
        if (texts.name) void submit(texts, changedFields(opened, texts));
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
