/*
 * Draws the form by which a block is added or edited. The entered values live in useFormValues,
 * which turns them through blockFromForm into the record to save; the fields write back through
 * one merging helper, and a submit hands both the record and the changes to onSubmit. A linked
 * session adds a time worked out from its steps, which can go into the values during rendering or
 * at the press of a button. Number fields pass a broken range or step on to the browser, which
 * then holds back the submit.
 */
import { IconRefresh } from '@tabler/icons-react';
import { useEffect, useId, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useSessions, useSteps } from '../db/live';
import { RANGES } from '../db/ranges';
import { type FlowBlock, MUDA_TYPES } from '../db/types';
import { formatDay, formatRounded, labelled } from '../i18n/format';
import { toggled } from '../lib/list';
import { DropdownSelect } from '../ui/DropdownSelect';
import { NumberField } from '../ui/NumberField';
import { useBusyAction } from '../ui/useBusyAction';
import { useFormValues } from '../ui/useFormValues';
import { getMudaTypeLabels, MUDA_COLORS } from '../ui/wasteTypes';
import { BlockTypePicker } from './BlockTypePicker';
import {
  type BlockFormValues,
  blockFromForm,
  filledFromSession,
  formValues,
  NUMBER_FIELDS,
  sessionTimeSec,
  withSessionTime,
} from './blockFormModel';
import { NameField, NotesField, PanelForm, TextField } from './PanelForm';
import type { NewFlowBlock } from './records';

interface FlowBlockFormProps {
  /** The block to edit; absent for a new one. */
  initial?: FlowBlock;
  /** Hears of the whole block, and of what was changed here: the rest may have changed elsewhere meanwhile. */
  onSubmit: (block: NewFlowBlock, changes: Partial<NewFlowBlock>) => Promise<void>;
  onCancel: () => void;
  workflowId: number;
  nextSortOrder: number;
}

export function FlowBlockForm({ initial, onSubmit, onCancel, workflowId, nextSortOrder }: FlowBlockFormProps) {
  const { t } = useTranslation(['workflow', 'common']);
  const { t: tRecording } = useTranslation('recording');
  const id = useId();
  const sessions = useSessions();
  // Without an initial block, the workflow id and the next sort order are the base on which
  // blockFromForm builds; with one, the block itself is, so what the form doesn't show can be
  // taken from there.
  const { values, setValues, record, changes, reset } = useFormValues(
    () => formValues(initial),
    (entered) => blockFromForm(entered, initial ?? { workflowId, sortOrder: nextSortOrder }),
  );
  // Null while there is no time to offer; the line with the time and its button is then left out.
  const timeSec = sessionTimeSec(useSteps(values.linkedSessionId));
  // Has to hand back the very same object when there is nothing to fill in. The next line compares
  // by identity and sets state while rendering, so a fresh but equal object on each pass would
  // make React render without end.
  const filled = filledFromSession(values, timeSec);
  if (filled !== values) setValues(filled);
  const { run: save, busy } = useBusyAction(onSubmit);

  // The dropdown works with strings, so no session is the empty string, the value of the first
  // choice. On the way back Number('') is 0 and becomes undefined, while '7' becomes 7. This
  // relies on no session having the id 0.
  const linked = String(values.linkedSessionId ?? '');
  // Follows the live list of sessions. A linked id that isn't in it finds no choice here, and the
  // dropdown then shows the label for no session although the id is still in the values.
  const choices = [
    { value: '', label: t('block.noSession') },
    ...sessions.map((session) => ({
      value: String(session.id),
      label: `${session.prozess || t('session:card.noName')} — ${formatDay(session.aufnahmedatum)}`,
    })),
  ];

  // Merges into the latest values, not those of this render, so two changes in a row don't undo
  // each other. The merge is one level deep: a change to one number has to pass the whole numbers
  // object, or the other figures would be lost.
  const change = (entry: Partial<BlockFormValues>) => setValues((current) => ({ ...current, ...entry }));
  const mudaLabels = getMudaTypeLabels(tRecording);

  // A save that doesn't report success leaves the entries as they are, to be sent again. After a
  // success they are reset, or they would come back the next time the form opens.
  async function submitFlowBlockForm() {
    if (record.name && (await save(record, changes))) reset();
  }

  return (
    <PanelForm
      heading={initial ? t('block.editBlock') : t('block.addBlock')}
      submitLabel={initial ? t('common:actions.save') : t('block.addBlock')}
      canSubmit={!busy && record.name !== ''}
      onSubmit={submitFlowBlockForm}
      onReset={reset}
      onClose={onCancel}
    >
      <fieldset>
        <legend className="label">{t('block.type')}</legend>
        <BlockTypePicker selected={values.type} onChange={(type) => change({ type })} />
      </fieldset>
      {values.type === 'custom' && (
        <TextField
          label={t('block.customTypeName')}
          maxLength={50}
          value={values.customTypeName}
          onChange={(customTypeName) => change({ customTypeName })}
        />
      )}
      <NameField label={t('block.name')} value={values.name} onChange={(name) => change({ name })} />
      <div className="pairs items-end gap-4 sm:grid sm:grid-cols-2">
        {NUMBER_FIELDS.map((rules) => (
          <BlockNumberField
            key={rules.field}
            rules={rules}
            value={values.numbers[rules.field]}
            onChange={(value) => change({ numbers: { ...values.numbers, [rules.field]: value } })}
          />
        ))}
      </div>
      <div>
        <span id={id} className="label">
          {t('block.linkSession')}
        </span>
        <DropdownSelect
          fullWidth
          textSize={16}
          labelledBy={id}
          label={choices.find(({ value }) => value === linked)?.label ?? t('block.noSession')}
          value={linked}
          options={choices}
          onChange={(chosen) => change({ linkedSessionId: Number(chosen) || undefined })}
        />
        {timeSec !== null && (
          <div className="mt-2 flex flex-wrap items-center gap-x-4 gap-y-2">
            <span className="text-good text-sm tabular-nums">
              {labelled(t('block.actualTime'), `${formatRounded(timeSec, 1)}s`)}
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
            // Has to be a hex colour of six digits: the 40 put behind it for the background is
            // then its opacity, 64 of 255 or about a quarter, while the border takes the full
            // colour.
            const color = MUDA_COLORS[type];
            return (
              <button
                key={type}
                type="button"
                aria-pressed={chosen}
                onClick={() => change({ mudaTypes: toggled(values.mudaTypes, type) })}
                className="min-h-11 rounded-full border border-line px-4 text-sm"
                style={chosen ? { background: `${color}40`, borderColor: color } : undefined}
              >
                {mudaLabels[type]}
              </button>
            );
          })}
        </div>
      </fieldset>
      <NotesField label={t('block.notes')} value={values.notes} onChange={(notes) => change({ notes })} />
    </PanelForm>
  );
}

interface BlockNumberFieldProps {
  /**
   * One entry of NUMBER_FIELDS itself, not a copy: the effect that checks the value depends on its
   * identity and would otherwise run at each render.
   */
  rules: (typeof NUMBER_FIELDS)[number];
  /**
   * Undefined stands for an empty field, which is distinct from 0.
   */
  value: number | undefined;
  onChange: (value: number | undefined) => void;
}

/** What the platform says, in its user's language, of a number that breaks the rules of its field; else an empty text. */
function faultOf(value: number | undefined, { field: name, step }: BlockNumberFieldProps['rules']): string {
  // This input is never put into the page. It serves to have the browser judge the number and word
  // the message.
  const field = document.createElement('input');
  // Min, max and step count for nothing on a text input, which is what a new one is until its type
  // is set.
  field.type = 'number';
  // The smallest value is also where the steps are counted from: with a min of 1 and a step of 5,
  // the browser accepts 1, 6 and 11 but not 5.
  field.min = String(RANGES[name].min);
  field.max = String(RANGES[name].max);
  field.step = String(step);
  // An empty value breaks none of these rules, since the input isn't required; a field left blank
  // therefore doesn't hold back the form.
  field.value = String(value ?? '');
  return field.validationMessage;
}

/** A figure that the form is not sent with while it breaks its rules. */
function BlockNumberField({ rules, value, onChange }: BlockNumberFieldProps) {
  const { t } = useTranslation('workflow');
  const input = useRef<HTMLInputElement>(null);
  // Runs again for each new value, as a custom message blocks the submit until it is replaced by
  // an empty one. The empty text for a valid number is what lifts the block.
  useEffect(() => input.current?.setCustomValidity(faultOf(value, rules)), [value, rules]);
  // Not each entry of NUMBER_FIELDS has a unit, so the check is needed before TypeScript lets it
  // be read.
  const unit = 'unit' in rules ? rules.unit : undefined;
  return (
    <NumberField
      ref={input}
      label={t(rules.label)}
      placeholder={unit}
      // The placeholder says it until something is typed.
      unit={value === undefined ? undefined : unit}
      countsIn={unit}
      value={value}
      onChange={onChange}
    />
  );
}
