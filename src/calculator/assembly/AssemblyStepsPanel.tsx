import { sum } from '../../figures/steps';
import { countedSteps } from '../../i18n/countedSteps';
import { useDomainTranslation } from '../../i18n/domain';
import { labelled } from '../../i18n/format';
import { CountStepper } from '../../recorder/CountStepper';
import { CycleRecorder } from '../../recorder/CycleRecorder';
import { setShared } from '../edits';
import { SavingsBox, useDemoMark } from '../Figures';
import { formatDuration, formatPerYear } from '../format';
import { timeMoney } from '../money';
import { timeSavingText } from '../savingsTiles';
import type { Calculator } from '../useCalculator';
import { AssemblyAnalysis } from './AssemblyAnalysis';
import { CycleResults } from './CycleResults';
import { CycleStepper } from './CycleStepper';
import { Fold } from './Fold';
import { analysisSteps } from './laps';
import { StepList } from './StepList';
import { useAssemblyPanel } from './useAssemblyPanel';

/** The assembly steps of the actual state: typed, timed one by one, or recorded cycle by cycle. */
export function AssemblyStepsPanel({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const panel = useAssemblyPanel(calc);
  const { state, change, laps, linkedSteps } = calc;
  const times = state.ist.montageSchritte;
  const names = times.map((_, step) => laps[step]?.name ?? t('calc.stopwatch.stepName', { n: step + 1 }));
  // Tables head the columns of unnamed steps by their position.
  const ownNames = times.map((_, step) => laps[step]?.name ?? '');
  const measuredSteps = analysisSteps(laps, names, linkedSteps);

  return (
    <div className="flex flex-col gap-3">
      <Fold title={t('calc.stopwatch.title')} startsOpen={false}>
        <CycleRecorder
          {...panel.recorder}
          compact
          hideResults
          stepNames={ownNames}
          headerLeft={
            <CountStepper
              label={t('calc.stopwatch.steps')}
              value={times.length}
              onLess={() => panel.removeStep(times.length - 1)}
              onMore={() => panel.addStep('')}
              lessDisabled={!panel.canRemove}
              moreDisabled={!panel.canAdd}
            />
          }
          headerRight={<CycleStepper panel={panel} />}
        />
      </Fold>

      <StepList calc={calc} panel={panel} names={names} />
      <p className="flex flex-wrap justify-between gap-x-4 px-1 tabular-nums">
        <span className="text-soft">{countedSteps(t, 'calc.stopwatch.stepsCount', { count: times.length })}</span>
        <strong>{labelled(t('calc.stopwatch.total'), formatDuration(sum(times), t))}</strong>
      </p>
      <PanelSavings calc={calc} />

      <Fold title={t('calc.cycleResults.title')}>
        <CycleResults progress={calc.progress} stepNames={ownNames} stepTimes={times} plannedCycles={panel.cycles} />
      </Fold>
      <Fold title={t('calc.analysis.title')}>
        <AssemblyAnalysis
          state={state}
          steps={measuredSteps}
          totalCycles={Math.max(panel.cycles, ...measuredSteps.map(({ measurements }) => measurements.length))}
          onSalaryChange={(salary) => change(setShared('personalkostenProJahr', salary))}
        />
      </Fold>
    </div>
  );
}

/** What the steps measured here could save, or else the linked session's. */
function PanelSavings({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const demoMark = useDemoMark(calc);
  const { state, potential, figures } = calc;
  const seconds = potential?.gapSec ?? figures.savedSec;
  if (seconds <= 0) return null;
  const money = timeMoney(state, seconds);
  const source = potential
    ? t('calc.stopwatch.optimizableTo', {
        time: formatDuration(potential.bestSec, t),
        delta: formatDuration(potential.gapSec, t),
      })
    : t(money > 0 ? 'calc.stopwatch.optimizationBestTime' : 'calc.stopwatch.enterSalaryHint');
  return (
    <SavingsBox
      title={t('calc.stopwatch.savingsPotential') + demoMark}
      value={money > 0 ? `~${formatPerYear(money)}` : timeSavingText(seconds, t('calc.timeUnits.sec'))}
      tone={money > 0 ? 'money' : 'time'}
      hint={source}
    />
  );
}
