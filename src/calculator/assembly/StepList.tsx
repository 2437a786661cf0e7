/*
 * Lists the assembly steps in a card, with controls for templates, cycles, new steps and resets.
 * Times and measurements come from the calculator, while the panel supplies the actions and says
 * which are possible now. Only the cost switch and the open template picker are state of this
 * code. A recording hides the template button and the resets, which leaves the steps to the
 * recorder.
 */
import { IconChevronDown } from '@tabler/icons-react';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useDomainTranslation } from '../../i18n/domain';
import { eurosPerYear } from '../../i18n/ownWord';
import { CycleSelector } from '../../recorder/CycleSelector';
import { NewStepField } from '../../recorder/NewStepField';
import { TemplatePicker } from '../../recorder/templates/TemplatePicker';
import { hourlyRate, stepGapSec, timeMoney } from '../money';
import type { Calculator } from '../useCalculator';
import { AssemblyStepRow } from './AssemblyStepRow';
import { CycleStepper } from './CycleStepper';
import { Fold } from './Fold';
import { hasLaps } from './laps';
import type { AssemblyPanel } from './useAssemblyPanel';

interface StepListProps {
  calc: Calculator;
  panel: AssemblyPanel;
  names: readonly string[];
}

/** The steps with their times, and what adds, names, measures and empties them. */
export function StepList({ calc, panel, names }: StepListProps) {
  const { t } = useDomainTranslation('calculator');
  const [costShown, setCostShown] = useState(false);
  const { state, isDemo, laps, measured, progress } = calc;
  const times = state.ist.montageSchritte;
  // Costs need a positive hourly rate and are not offered in the demo. costShown keeps its value
  // while the offer is gone, so moneyOf has to check both.
  const costOffered = !isDemo && hourlyRate(state) > 0;

  // Gives a row its cost and possible saving, or undefined when costs are off or the step has no
  // time.
  const moneyOf = (step: number) => {
    const time = times[step] ?? 0;
    const stepTimes = measured[step];
    if (!costShown || !costOffered || time <= 0) return undefined;
    // A best time of 0 means that nothing was measured, so the saving is 0 then. Otherwise it is
    // the gap between the step's time and its measured times, turned into money at the same rate
    // as the cost.
    return { cost: timeMoney(state, time), saving: stepTimes?.bestSec ? timeMoney(state, stepGapSec(time, stepTimes)) : 0 };
  };

  return (
    <Fold
      title={`${t('calc.stopwatch.steps')} (${times.length})`}
      aside={
        costOffered && (
          <button
            type="button"
            className="btn btn-outline"
            aria-pressed={costShown}
            title={t('calc.stopwatch.showCostPerStep')}
            onClick={() => setCostShown(!costShown)}
          >
            {eurosPerYear()}
          </button>
        )
      }
      pinned={
        <div className="flex flex-col gap-3">
          <TemplatesAndCycles panel={panel} />
          <CycleSelector currentCycle={panel.cycle} totalCycles={panel.cycles} onSelect={panel.selectCycle} />
        </div>
      }
    >
      <ol className="flex flex-col divide-y divide-line">
        {names.map((name, step) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a step is its place in the list
          <AssemblyStepRow key={step} calc={calc} panel={panel} step={step} name={name} money={moneyOf(step)} />
        ))}
      </ol>
      {panel.canAdd && (
        <NewStepField
          label={t('calc.stopwatch.addStepPlaceholder')}
          buttonLabel={t('calc.stopwatch.addStep')}
          className="mt-3"
          onAdd={panel.addStep}
          takeTyped={panel.takeTypedStep}
        />
      )}
      {panel.offers}
      {!panel.recording && (hasLaps(laps) || progress.cycles.length > 0) && (
        <div className="mt-3 flex flex-wrap gap-2">
          <button type="button" className="btn btn-outline" onClick={panel.resetClock}>
            {t('calc.stopwatch.resetClock')}
          </button>
          <button type="button" className="btn btn-remove" onClick={panel.resetAll}>
            {t('calc.stopwatch.resetAll')}
          </button>
        </div>
      )}
    </Fold>
  );
}

/**
 * The cycle count stays visible in both cases, but templates can be picked only while no recording
 * runs, since loading one replaces all steps.
 */
function TemplatesAndCycles({ panel }: { panel: AssemblyPanel }) {
  const { t } = useTranslation('recording');
  // Must stay above the early return, as hooks have to run in every render. The state therefore
  // outlives a recording: a picker that was open before it is open again afterwards.
  const [open, setOpen] = useState(false);
  if (panel.recording) return <CycleStepper panel={panel} />;
  return (
    <>
      <div className="flex flex-wrap items-end justify-between gap-3">
        <CycleStepper panel={panel} />
        <button type="button" className="btn btn-outline" aria-expanded={open} onClick={() => setOpen(!open)}>
          {t('templatePicker.templates')}
          <IconChevronDown size={16} aria-hidden className={open ? 'rotate-180' : ''} />
        </button>
      </div>
      {open && (
        <TemplatePicker
          onSelect={(steps) => {
            // Closes the picker before the steps are replaced, so a choice is made once per
            // opening.
            setOpen(false);
            panel.loadTemplate(steps);
          }}
        />
      )}
    </>
  );
}
