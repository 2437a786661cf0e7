import { IconRefresh, IconX } from '@tabler/icons-react';
import { type FormEvent, useId, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSessions, useSteps } from '../db/live';
import { type FlowBlock, MUDA_TYPES } from '../db/types';
import { IconButton } from '../ui/IconButton';
import { useBusyAction } from '../ui/useBusyAction';
import { getMudaTypeLabels, MUDA_COLORS } from '../ui/wasteTypes';
import { BlockTypePicker } from './BlockTypePicker';
import {
  type BlockFormValues,
  blockFromForm,
  filledFromSession,
  formValues,
  NUMBER_FIELDS,
  sessionTimeSec,
  toggleMuda,
  withSessionTime,
} from './blockFormModel';
import type { NewFlowBlock } from './records';

interface FlowBlockFormProps {
  /** The block to edit; absent for a new one. */
  initial?: FlowBlock;
  onSubmit: (block: NewFlowBlock) => Promise<void>;
  onCancel: () => void;
  workflowId: number;
  nextSortOrder: number;
}

export function FlowBlockForm({ initial, onSubmit, onCancel, workflowId, nextSortOrder }: FlowBlockFormProps) {
  const { t } = useTranslation(['workflow', 'common']);
  const { t: tRecording } = useTranslation('recording');
  const id = useId();
  const sessions = useSessions();
  const [values, setValues] = useState(() => formValues(initial));
  const timeSec = sessionTimeSec(useSteps(values.linkedSessionId));
  const filled = filledFromSession(values, timeSec);
  if (filled !== values) setValues(filled);
  const { run: submit, busy } = useBusyAction(onSubmit);

  const change = (changes: Partial<BlockFormValues>) => setValues((current) => ({ ...current, ...changes }));
  const mudaLabels = getMudaTypeLabels(tRecording);
  const heading = initial ? t('block.editBlock') : t('block.addBlock');

  function submitFlowBlockForm(event: FormEvent) {
    event.preventDefault();
    if (!values.name.trim()) return;
    const place = initial ?? { workflowId, sortOrder: nextSortOrder };
    void submit(blockFromForm(values, place));
  }

  return (
    <form onSubmit={submitFlowBlockForm} aria-label={heading} className="card flex flex-col gap-4 p-4">
      <div className="flex items-center justify-between gap-2">
        <h4 className="font-semibold">{heading}</h4>
        <IconButton icon={IconX} label={t('common:actions.close')} onClick={onCancel} />
      </div>
      <fieldset>
        <legend className="label">{t('block.type')}</legend>
        <BlockTypePicker selected={values.type} onChange={(type) => change({ type })} />
      </fieldset>
      {values.type === 'custom' && (
        <div>
          <label htmlFor={`${id}-custom`} className="label">
            {t('block.customTypeName')}
          </label>
          <input
            id={`${id}-custom`}
            className="field"
            maxLength={50}
            value={values.customTypeName}
            onChange={(event) => change({ customTypeName: event.target.value })}
          />
        </div>
      )}
      <div>
        <label htmlFor={`${id}-name`} className="label">
          {t('block.name')}
        </label>
        <input
          id={`${id}-name`}
          className="field"
          required
          // biome-ignore lint/a11y/noAutofocus: the form opens on a press and its name comes first
          autoFocus
          maxLength={100}
          value={values.name}
          onChange={(event) => change({ name: event.target.value })}
        />
      </div>
      <div className="grid grid-cols-2 gap-4">
        {NUMBER_FIELDS.map(({ field, label, ...rules }) => (
          <div key={field}>
            <label htmlFor={`${id}-${field}`} className="label">
              {t(label)}
            </label>
            <input
              id={`${id}-${field}`}
              type="number"
              inputMode="decimal"
              min={0}
              max={'max' in rules ? rules.max : undefined}
              step={rules.step}
              placeholder={'hint' in rules ? rules.hint : undefined}
              className="field tabular-nums"
              value={values.numbers[field]}
              onChange={(event) => change({ numbers: { ...values.numbers, [field]: event.target.value } })}
            />
          </div>
        ))}
      </div>
      <div>
        <label htmlFor={`${id}-session`} className="label">
          {t('block.linkSession')}
        </label>
        <select
          id={`${id}-session`}
          className="field"
          value={values.linkedSessionId ?? ''}
          onChange={(event) => change({ linkedSessionId: Number(event.target.value) || undefined })}
        >
          <option value="">{t('block.noSession')}</option>
          {sessions.map((session) => (
            <option key={session.id} value={session.id}>
              {`${session.prozess} — ${session.aufnahmedatum}`}
            </option>
          ))}
        </select>
        {timeSec !== null && (
          <div className="mt-2 flex flex-wrap items-center gap-x-4 gap-y-2">
            <span className="text-good text-sm tabular-nums">
              {t('block.actualTime')}: {timeSec}s
            </span>
            <button type="button" className="btn btn-outline" onClick={() => setValues(withSessionTime(values, timeSec))}>
              <IconRefresh size={18} aria-hidden />
              {t('block.applySessionTime')}
            </button>
          </div>
        )}
      </div>
      <fieldset>
        <legend className="label">{t('block.mudaTypes')}</legend>
        <div className="flex flex-wrap gap-2">
          {MUDA_TYPES.map((type) => {
            const chosen = values.mudaTypes.includes(type);
            const color = MUDA_COLORS[type];
            return (
              <button
                key={type}
                type="button"
                aria-pressed={chosen}
                onClick={() => change({ mudaTypes: toggleMuda(values.mudaTypes, type) })}
                className="min-h-11 rounded-full border border-line px-4 text-sm"
                style={chosen ? { background: `${color}40`, borderColor: color } : undefined}
              >
                {mudaLabels[type]}
              </button>
            );
          })}
        </div>
      </fieldset>
      <div>
        <label htmlFor={`${id}-notes`} className="label">
          {t('block.notes')}
        </label>
        <textarea
          id={`${id}-notes`}
          className="field"
          rows={2}
          maxLength={500}
          value={values.notes}
          onChange={(event) => change({ notes: event.target.value })}
        />
      </div>
      <div className="flex flex-wrap justify-end gap-2">
        <button type="button" className="btn btn-outline" onClick={onCancel}>
          {t('common:actions.cancel')}
        </button>
        <button type="submit" className="btn btn-primary" disabled={busy || !values.name.trim()}>
          {initial ? t('common:actions.save') : t('block.addBlock')}
        </button>
      </div>
    </form>
  );
}
