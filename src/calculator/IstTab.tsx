import type { TFunction } from 'i18next';
import { useDomainTranslation } from '../i18n/domain';
import { AssemblyStepsPanel } from './assembly/AssemblyStepsPanel';
import { MiniStat, SavingsBox, type SavingsBoxProps, SectionHeading, useDemoMark } from './Figures';
import { formatDuration, formatFigure, formatPerYear } from './format';
import { InputGroups } from './InputGroups';
import { IstZielProgress } from './IstZielProgress';
import { type CalcFigures, costPerSickPercent } from './money';
import { timeSavingText } from './savingsTiles';
import type { Calculator } from './useCalculator';

/** The actual state. While another tab is shown only its recorder lives on, so that no running lap is lost. */
export function IstTab({ calc, shown }: { calc: Calculator; shown: boolean }) {
  const { t } = useDomainTranslation('calculator');
  return (
    <div className="flex flex-col gap-4">
      {shown && <InputGroups calc={calc} side="ist" />}
      <section className="flex flex-col gap-3">
        <SectionHeading>{t('calc.sections.assemblyTimes')}</SectionHeading>
        <AssemblyStepsPanel key={calc.revision} calc={calc} />
      </section>
      {shown && <IstPreview calc={calc} />}
      {shown && <IstZielProgress ist={calc.figures.ist} ziel={calc.figures.ziel} />}
    </div>
  );
}

function IstPreview({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const { ist } = calc.figures;
  return (
    <section className="card flex flex-col gap-3 p-4">
      <SectionHeading>{t('calc.sections.resultPreview')}</SectionHeading>
      <dl className="pairs gap-3 sm:grid sm:grid-cols-3">
        <MiniStat label={t('calc.results.customerTakt')} value={formatFigure(ist.kundentaktSec)} unit={t('calc.timeUnits.sec')} />
        <MiniStat label={t('calc.results.oee')} value={formatFigure(ist.oee)} unit={t('calc.units.pct')} />
        <MiniStat label={t('calc.results.throughputTime')} value={formatDuration(ist.montageZeitGesamtSec, t)} />
      </dl>
      <IstSavings calc={calc} />
    </section>
  );
}

function IstSavings({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const sickCost = calc.state.krankenstandPct > 0 ? costPerSickPercent(calc.state) : 0;
  return (
    <SavingsBox title={t('calc.savings.title') + useDemoMark(calc)} {...savingOf(calc.figures, t)}>
      {sickCost > 0 && (
        <p className="mt-1 flex flex-wrap justify-between gap-x-4 text-sm text-soft tabular-nums">
          <span>{t('calc.stopwatch.perSickPercent')}</span>
          <span>~{formatPerYear(sickCost)}</span>
        </p>
      )}
    </SavingsBox>
  );
}

/** What the measured best times promise: money, or time as long as no salary makes money of it. */
function savingOf({ timeSavings, savedSec }: CalcFigures, t: TFunction): Pick<SavingsBoxProps, 'value' | 'tone' | 'hint'> {
  if (timeSavings > 0)
    return { value: `~${formatPerYear(timeSavings)}`, tone: 'money', hint: t('calc.stopwatch.optimizationBestTime') };
  if (savedSec > 0)
    return { value: timeSavingText(savedSec, t('calc.timeUnits.sec')), tone: 'time', hint: t('calc.stopwatch.enterSalaryHint') };
  return { value: formatPerYear(), tone: 'none', hint: t('calc.stopwatch.calculatedWhenData') };
}
