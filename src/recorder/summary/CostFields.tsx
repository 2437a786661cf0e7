import { Fragment, useId, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { DEFAULT_ANNUAL_SALARY, DEFAULT_WEEKLY_HOURS } from '../../figures/cost';
import { fieldText } from '../../i18n/format';
import { lastPress } from '../../ui/lastPress';
import { unitRoom } from '../../ui/unitRoom';
import { useCommitOnLeaving } from '../../ui/useCommitOnLeaving';
import { AUTOMATIC, type EntryReader, readCyclesPerDay, readMultiplier, readSalary, readWeeklyHours } from './costEntries';
import { type CostInputs, DEFAULT_MULTIPLIER } from './figures';

/** An answer of false keeps the entry in its field. */
type OnEntry = (value: number) => unknown;

export interface CostFieldsProps extends CostInputs {
  onSalaryChange: OnEntry;
  onMultiplierChange: OnEntry;
  onWeeklyHoursChange: OnEntry;
  /** 0 asks to return to the automatic number. */
  onCyclesPerDayChange: OnEntry;
}

/** The four numbers that turn times into money. */
export function CostFields(props: CostFieldsProps) {
  const { t } = useTranslation('recording');
  const fields: CostFieldProps[] = [
    {
      label: t('summaryTable.weeklyHours'),
      hint: t('summaryTable.weeklyHoursHint'),
      stored: fieldText(props.weeklyHours ?? DEFAULT_WEEKLY_HOURS),
      read: readWeeklyHours,
      onEntry: props.onWeeklyHoursChange,
    },
    {
      label: t('summaryTable.multiplier'),
      hint: t('summaryTable.multiplierHint'),
      stored: fieldText(props.multiplier ?? DEFAULT_MULTIPLIER),
      read: readMultiplier,
      onEntry: props.onMultiplierChange,
    },
    {
      label: t('summaryTable.cyclesPerDay'),
      hint: t('summaryTable.cyclesPerDayHint'),
      stored: props.cyclesPerDay === undefined ? AUTOMATIC : fieldText(props.cyclesPerDay),
      read: readCyclesPerDay,
      onEntry: props.onCyclesPerDayChange,
    },
    {
      label: t('summaryTable.annualSalary'),
      hint: t('summaryTable.annualSalaryHint'),
      unit: t('summaryTable.annualSalaryUnit'),
      stored: fieldText(props.annualSalary ?? DEFAULT_ANNUAL_SALARY),
      read: readSalary,
      onEntry: props.onSalaryChange,
    },
  ];
  return (
    <div className="flex flex-wrap gap-x-3 gap-y-4 @2xl:flex-nowrap @2xl:justify-end">
      {fields.map((field, index) => (
        <Fragment key={field.label}>
          {index > 0 && (
            <span aria-hidden="true" className="mt-9 hidden text-soft @2xl:block">
              ×
            </span>
          )}
          <CostField {...field} />
        </Fragment>
      ))}
    </div>
  );
}

interface CostFieldProps {
  label: string;
  hint?: string;
  unit?: string;
  /** The text of the value in force. */
  stored: string;
  read: EntryReader;
  onEntry: OnEntry;
}

/** Hands its entry on when it loses the focus, then shows the value in force again. */
function CostField({ label, hint, unit, stored, read, onEntry }: CostFieldProps) {
  const id = useId();
  const [draft, setDraft] = useState<{ text: string; over: string } | null>(null);
  // A value that changes meanwhile replaces what was being typed over the old one.
  const text = draft?.over === stored ? draft.text : stored;

  const commit = async () => {
    // Also one that is stored already: the value before it may be on its way.
    const value = draft?.over === stored ? read(text) : undefined;
    const isRefused = value !== undefined && (await onEntry(value)) === false;
    // What was typed since then is still to be handed on.
    if (!isRefused) setDraft((typed) => (typed === draft ? null : typed));
  };
  const input = useCommitOnLeaving(commit);
  const room = unit ? unitRoom(unit, 0.75) : '0.75rem';

  return (
    // Where a long unit leaves no room for five figures, the field takes a row of its own.
    <div className="min-w-min flex-1 @2xl:max-w-48" style={{ flexBasis: `max(8.5rem, ${room} + 4rem)` }}>
      <label htmlFor={id} className="label">
        {label}
      </label>
      <div className="relative">
        <input
          ref={input}
          id={id}
          type="text"
          inputMode="decimal"
          autoComplete="off"
          aria-describedby={hint ? `${id}-hint` : undefined}
          className="field tabular-nums"
          style={{ paddingRight: room }}
          value={text}
          onChange={(event) => setDraft({ text: event.target.value, over: stored })}
          onBlur={commit}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return;
            // A phone puts its keyboard away with the focus; who has come by key goes on from here.
            if (lastPress().point) event.currentTarget.blur();
            else void commit();
          }}
        />
        {unit && (
          <span aria-hidden="true" className="pointer-events-none absolute inset-y-0 right-3 flex items-center text-xs text-soft">
            {unit}
          </span>
        )}
      </div>
      {hint && (
        <p id={`${id}-hint`} className="mt-1 text-xs text-soft">
          {hint}
        </p>
      )}
    </div>
  );
}
