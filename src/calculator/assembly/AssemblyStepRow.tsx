import { IconX } from '@tabler/icons-react';
import { STEP_TIME_UNITS, type StepTimeUnit } from '../../db/types';
import { useDomainTranslation } from '../../i18n/domain';
import { formatSeconds, labelled } from '../../i18n/format';
import { nameField } from '../../recorder/nameField';
import { TimingButtons } from '../../recorder/TimingButtons';
import { useElapsed } from '../../recorder/useElapsed';
import { IconButton } from '../../ui/IconButton';
import { NumberField } from '../../ui/NumberField';
import { onFirstTap } from '../../ui/onFirstTap';
import { DEMO_LOOK, selectAll } from '../demoField';
import { setMontage, setMontageUnit } from '../edits';
import { formatPerYear } from '../format';
import type { Calculator } from '../useCalculator';
import { shownTime, storedSeconds, withName } from './laps';
import type { AssemblyPanel } from './useAssemblyPanel';

interface AssemblyStepRowProps {
  calc: Calculator;
  panel: AssemblyPanel;
  step: number;
  name: string;
  /** What the step costs and could save, in EUR per year, while that is shown. */
  money?: { cost: number; saving: number };
}

export function AssemblyStepRow({ calc, panel, step, name, money }: AssemblyStepRowProps) {
  const { t } = useDomainTranslation('calculator');
  const { montageSchritte, montageSchritteUnits } = calc.state.ist;
  const unit = montageSchritteUnits?.[step] ?? 'sec';
  const position = t('calc.stopwatch.stepName', { n: step + 1 });
  const isMeasured = calc.laps[step]?.slots[panel.cycle] != null;
  const since = panel.measuring?.step === step ? panel.measuring.since : undefined;
  const look = calc.isDemo ? DEMO_LOOK : isMeasured ? '[&_input]:font-bold [&_input]:text-good' : '';

  return (
    <li className={`flex flex-wrap items-center gap-2 py-2 [reading-flow:flex-visual] ${since === undefined ? '' : 'bg-bad/10'}`}>
      <input
        className="min-h-11 min-w-32 flex-1 rounded-control bg-transparent px-2 text-ellipsis placeholder:text-soft hover:bg-raised"
        aria-label={position}
        placeholder={position}
        maxLength={100}
        autoComplete="off"
        {...nameField}
        value={name}
        onChange={(event) => calc.changeLaps((laps) => withName(laps, step, event.target.value))}
      />
      <div className="order-last flex w-full items-center gap-2 sm:order-none sm:w-auto">
        {since === undefined ? (
          <NumberField
            key={unit}
            label={`${position} (${t(`calc.timeUnits.${unit}`)})`}
            hideLabel
            countsIn={unit}
            className={`flex-1 sm:w-24 sm:flex-none ${look}`}
            placeholder="--"
            onFocus={calc.isDemo ? selectAll : undefined}
            value={shownTime(montageSchritte[step] ?? 0, unit)}
            onChange={(typed) => calc.change(setMontage(step, storedSeconds(typed, unit)))}
          />
        ) : (
          <RunningTime since={since} />
        )}
        <select
          className="field w-24 flex-none"
          aria-label={`${position}: ${STEP_TIME_UNITS.map((choice) => t(`calc.timeUnits.${choice}`)).join(' / ')}`}
          value={unit}
          onChange={(event) => calc.change(setMontageUnit(step, event.target.value as StepTimeUnit))}
        >
          {STEP_TIME_UNITS.map((choice) => (
            <option key={choice} value={choice}>
              {t(`calc.timeUnits.${choice}`)}
            </option>
          ))}
        </select>
        {money && (
          <span className="flex min-w-24 flex-col text-right text-sm tabular-nums">
            <span className="text-soft">~{formatPerYear(money.cost)}</span>
            {money.saving >= 0.5 && <span className="text-good">↓{formatPerYear(money.saving)}</span>}
          </span>
        )}
      </div>
      {!panel.recording && (
        <TimingButtons
          running={since !== undefined}
          start={{
            className: 'btn btn-outline hidden sm:inline-flex',
            'aria-label': labelled(t('calc.stopwatch.measure'), name),
            children: t('calc.stopwatch.measure'),
            disabled: panel.measuring !== null,
          }}
          stop={{ className: 'btn btn-danger', children: 'Stop' }}
          cancelLabel={t('common:actions.cancel')}
          onStart={(at) => panel.startMeasuring(step, at)}
          onStop={panel.stopMeasuring}
          onCancel={panel.cancelMeasuring}
        />
      )}
      {since === undefined && (
        <IconButton
          icon={IconX}
          className="btn-remove"
          label={t('calc.stopwatch.deleteStep', { n: step + 1 })}
          disabled={!panel.canRemove}
          // A double tap would also delete the step that moves up.
          onClick={onFirstTap(() => panel.removeStep(step))}
        />
      )}
    </li>
  );
}

/** The only part of the page that is drawn again while a step is timed. */
function RunningTime({ since }: { since: number }) {
  const elapsed = useElapsed(since) ?? 0;
  return (
    <span className="flex min-h-11 flex-1 animate-pulse items-center justify-end px-3 font-bold text-bad tabular-nums sm:w-24 sm:flex-none">
      {formatSeconds(elapsed)}
    </span>
  );
}
