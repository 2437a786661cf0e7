import { useId, useState } from 'react';
import { flushSync } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import type { Measurement } from '../db/types';
import { useBusyAction } from '../ui/useBusyAction';
import { nameField } from './nameField';
import { saveRecorderAsSession } from './saveLaps';
import { defaultStepNumber } from './stepNames';

interface SaveLapsFormProps {
  /** One list of laps for each step of the new session. */
  laps: readonly Measurement[][];
  /** Tell the steps apart where one can go while they are being named: the others keep their names. */
  stepIds?: readonly number[];
  /** What the steps were called when they were timed; default names are numbered anew. */
  stepNames?: readonly string[];
  /** Stands above the fields for the steps' names. */
  namesLabel: string;
  onCancel: () => void;
  /** They are stored now: whoever comes back begins anew. */
  onSaved: () => void;
}

/** Names a process and its steps, stores the laps as a new session and opens it. */
export function SaveLapsForm({ laps, stepIds, stepNames, namesLabel, onCancel, onSaved }: SaveLapsFormProps) {
  const { t } = useTranslation('recording');
  const navigate = useNavigate();
  const id = useId();
  const defaultName = (index: number) => {
    const known = stepNames?.[index]?.trim();
    return known && defaultStepNumber(known) === undefined ? known : t('times.stepDefault', { nr: index + 1 });
  };
  const [process, setProcess] = useState('');
  const idOf = (index: number) => stepIds?.[index] ?? index;
  const [names, setNames] = useState<ReadonlyMap<number, string>>(new Map());
  const { run: save, busy } = useBusyAction(async () => {
    const steps = laps.map((measurements, index) => ({ name: names.get(idOf(index)) || defaultName(index), measurements }));
    const sessionId = await saveRecorderAsSession(process.trim(), steps);
    // At once, or the page would be kept for them.
    flushSync(onSaved);
    navigate(`/session/${sessionId}`);
  });

  return (
    <form
      className="card flex flex-col gap-4 p-4"
      onSubmit={(event) => {
        event.preventDefault();
        if (process.trim()) save();
      }}
    >
      <h2 className="text-xl font-bold">{t('times.createSession')}</h2>
      <div>
        <label htmlFor={id} className="label">
          {t('times.processName')}
        </label>
        <input
          id={id}
          // biome-ignore lint/a11y/noAutofocus: the form opens at a press of a button, to be typed into
          autoFocus
          className="field"
          placeholder={t('times.processPlaceholder')}
          maxLength={100}
          {...nameField}
          value={process}
          onChange={(event) => setProcess(event.target.value)}
        />
      </div>
      <fieldset>
        <legend className="label">{namesLabel}</legend>
        <ol className="flex flex-col gap-2">
          {laps.map((_, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a field is a step's place
            <li key={index} className="flex items-center gap-2">
              <span className="w-7 flex-none text-right text-soft tabular-nums">{index + 1}.</span>
              <input
                className="field"
                aria-label={t('stepRow.nameAria', { nr: index + 1 })}
                maxLength={100}
                {...nameField}
                value={names.get(idOf(index)) ?? defaultName(index)}
                onChange={(event) => setNames(new Map(names).set(idOf(index), event.target.value))}
              />
            </li>
          ))}
        </ol>
      </fieldset>
      <div className="flex justify-end gap-2">
        <button type="button" className="btn btn-outline" onClick={onCancel}>
          {t('times.cancel')}
        </button>
        <button type="submit" className="btn btn-primary" disabled={busy || !process.trim()}>
          {busy ? t('times.saving') : t('times.save')}
        </button>
      </div>
    </form>
  );
}
