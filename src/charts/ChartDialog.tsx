import { IconAlertTriangle } from '@tabler/icons-react';
import { type ReactNode, useId } from 'react';
import { useTranslation } from 'react-i18next';
import type { ChartConfig, ChartType, ChartXAxis, ChartYMetric } from '../db/types';
import { labelled } from '../i18n/format';
import { Dialog } from '../ui/Dialog';
import { DropdownSelect } from '../ui/DropdownSelect';
import { useBusyAction } from '../ui/useBusyAction';
import { useFormValues } from '../ui/useFormValues';
import { type ChartForm, initialForm, withChartType } from './fields';
import { allowedLayoutModes, isCalcMetric } from './metrics';
import { chartTypeOptions, layoutModeLabels, optionLabel, xAxisOptions, yAxisOptionGroupsFor, yMetricLabels } from './options';
import { createChartConfig, deleteChartConfig, updateChartConfig } from './saved';

interface ChartDialogProps {
  onClose: () => void;
  sessionId?: number;
  /** The chart to edit; absent for a new one. */
  existing?: ChartConfig;
  nextSortOrder: number;
  /** Whether a calculator state is linked to the session. */
  hasCalculator: boolean;
}

/** Creates a saved chart, or edits or deletes one. Once something was chosen, only its buttons close it. */
export function ChartDialog({ onClose, sessionId, existing, nextSortOrder, hasCalculator }: ChartDialogProps) {
  const { t } = useTranslation(['session', 'common']);
  const {
    values: form,
    setValues: setForm,
    record,
    isChanged,
  } = useFormValues(
    () => initialForm(existing),
    (entered) => ({ ...entered, name: entered.name.trim() }),
  );
  const id = useId();
  const text = (key: string) => t(`session:analysis.chartDialog.${key}`);

  const { run: save, busy } = useBusyAction(async () => {
    const fields = { ...record, sessionId, recordings: 'all' as const, sortOrder: existing?.sortOrder ?? nextSortOrder };
    await (existing?.id ? updateChartConfig(existing.id, fields) : createChartConfig(fields));
    onClose();
  });
  const { run: remove } = useBusyAction(async (chartId: number) => {
    await deleteChartConfig(chartId);
    onClose();
  }, 'actions.delete');

  const change = (changes: Partial<ChartForm>) => setForm({ ...form, ...changes });
  const types = chartTypeOptions(t);
  const axes = xAxisOptions(t);
  const layouts = allowedLayoutModes(form.chartType);
  const layoutLabels = layoutModeLabels(t);
  const metrics = yAxisOptionGroupsFor(form.chartType, t).map(({ group, options }) => ({
    group,
    options: options.map((option) =>
      hasCalculator || !isCalcMetric(option.value as ChartYMetric)
        ? option
        : { ...option, disabled: true, label: `${option.label} (${text('calculatorNeeded')})` },
    ),
  }));
  const title = text(existing ? 'editTitle' : 'newTitle');

  return (
    <Dialog label={title} onClose={onClose} closeOnEscape={!isChanged} closeOnBackdrop={!isChanged}>
      <form
        className="flex flex-col gap-4"
        onSubmit={(event) => {
          event.preventDefault();
          if (record.name) save();
        }}
      >
        <h2 className="font-semibold text-xl">{title}</h2>
        <div>
          <label htmlFor={`${id}-name`} className="label">
            {text('nameLabel')}
          </label>
          <input
            id={`${id}-name`}
            className="field"
            autoComplete="off"
            placeholder={t('session:analysis.chartNamePlaceholder')}
            value={form.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        </div>
        <fieldset>
          <legend className="label">{text('chartTypeLabel')}</legend>
          <div className="fit-columns gap-2 [--least:21%]">
            {types.map(({ value, label }) => (
              <Choice
                key={value}
                chosen={value === form.chartType}
                onChoose={() => setForm(withChartType(form, value as ChartType))}
              >
                {label}
              </Choice>
            ))}
          </div>
        </fieldset>
        <div>
          <span id={`${id}-x`} className="label">
            {text('xAxisLabel')}
          </span>
          <DropdownSelect
            fullWidth
            textSize={16}
            labelledBy={`${id}-x`}
            label={optionLabel(axes, form.xAxis)}
            value={form.xAxis}
            options={axes}
            onChange={(value) => change({ xAxis: value as ChartXAxis })}
          />
        </div>
        <div>
          <span id={`${id}-y`} className="label">
            {text('yAxisLabel')}
          </span>
          <DropdownSelect
            fullWidth
            textSize={16}
            labelledBy={`${id}-y`}
            label={yMetricLabels(t)[form.yAxis] ?? form.yAxis}
            value={form.yAxis}
            groups={metrics}
            onChange={(value) => change({ yAxis: value as ChartYMetric })}
          />
          {!hasCalculator && isCalcMetric(form.yAxis) && (
            <p className="mt-2 flex items-center gap-2 text-sm text-warn">
              <IconAlertTriangle size={18} aria-hidden className="flex-none" />
              {text('calculatorRequired')}
            </p>
          )}
        </div>
        {layouts.length > 1 && (
          <fieldset>
            <legend className="label">{text('layoutLabel')}</legend>
            <div className="fit-columns gap-2">
              {layouts.map((mode) => (
                <Choice
                  key={mode}
                  // One of the types has the same name.
                  name={labelled(layoutLabels[mode], text('layoutLabel'))}
                  chosen={mode === form.layoutMode}
                  onChoose={() => change({ layoutMode: mode })}
                >
                  {layoutLabels[mode]}
                </Choice>
              ))}
            </div>
          </fieldset>
        )}
        <div className="flex flex-wrap justify-end gap-2">
          {existing?.id ? (
            <button type="button" className="btn btn-remove mr-auto" onClick={() => remove(existing.id)}>
              {t('common:actions.delete')}
            </button>
          ) : null}
          <button type="button" className="btn btn-outline" onClick={onClose}>
            {t('common:actions.cancel')}
          </button>
          <button type="submit" className="btn btn-primary" disabled={!record.name || busy}>
            {busy ? '...' : t('common:actions.save')}
          </button>
        </div>
      </form>
    </Dialog>
  );
}

interface ChoiceProps {
  /** What assistive technology reads in place of the text. */
  name?: string;
  chosen: boolean;
  onChoose: () => void;
  children: ReactNode;
}

/** One of several buttons of which one is chosen. */
function Choice({ name, chosen, onChoose, children }: ChoiceProps) {
  return (
    <button type="button" aria-label={name} aria-pressed={chosen} className="btn btn-outline px-1 text-xs" onClick={onChoose}>
      {children}
    </button>
  );
}
