import { type ReactNode, useId } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { DAYS_TO_CHOOSE } from '../lib/dates';
import { useDraft } from '../ui/useDraft';
import { setTargetDate, setTargetDescription, setTargetKpis, TARGET_DESCRIPTION_LENGTH, takeTargetNwzz } from './edits';
import { MiniStat, SavingsBox, SectionHeading, useDemoMark } from './Figures';
import { formatDuration, formatFigure, formatPerYear } from './format';
import { InputGroups } from './InputGroups';
import { IstZielProgress } from './IstZielProgress';
import { TargetKpiEditor } from './TargetKpiEditor';
import type { Calculator } from './useCalculator';

export function ZielTab({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const { state, change, figures, sessions } = calc;
  return (
    <div className="flex flex-col gap-4">
      <TargetDefinition calc={calc} />
      <InputGroups calc={calc} side="ziel" />
      <section className="card flex flex-col gap-3 p-4">
        <SectionHeading>{t('calc.sections.targetKennzahlen')}</SectionHeading>
        <TargetKpiEditor
          kennzahlen={state.zielKennzahlen}
          setKennzahlen={(update) => change(setTargetKpis(update))}
          allSessions={sessions}
          zielResult={figures.ziel}
          onNwzzImport={(seconds) => change(takeTargetNwzz(seconds))}
          offer={calc.offer}
        />
      </section>
      <IstZielProgress ist={figures.ist} ziel={figures.ziel} />
      <ZielResultPreview calc={calc} />
    </div>
  );
}

function TargetDefinition({ calc: { state, change } }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const id = useId();
  // While a year is typed it is one of antiquity, and so it is again behind a digit too many.
  const day = useDraft(state.zielDatum, (typed) => {
    if (typed === '' || typed >= DAYS_TO_CHOOSE.min) change(setTargetDate(typed));
  });
  return (
    <section className="card flex flex-col gap-4 p-4">
      <SectionHeading>{t('calc.sections.targetDefinition')}</SectionHeading>
      <div className="sm:max-w-xs">
        <label htmlFor={`${id}-day`} className="label">
          {t('calc.fields.deadline')}
        </label>
        <input id={`${id}-day`} type="date" {...DAYS_TO_CHOOSE} className="field" {...day} />
        <Hint>{t('calc.hints.deadlineHint')}</Hint>
      </div>
      <div>
        <label htmlFor={`${id}-text`} className="label">
          {t('calc.fields.targetDescription')} {t('calc.fields.targetDescSuffix')}
        </label>
        <textarea
          id={`${id}-text`}
          rows={4}
          className="field resize-y"
          placeholder={t('calc.hints.targetDescPlaceholder')}
          maxLength={TARGET_DESCRIPTION_LENGTH}
          value={state.zielBeschreibung}
          onChange={(event) => change(setTargetDescription(event.target.value))}
        />
        <div className="flex justify-between gap-4">
          <Hint>{t('calc.hints.targetDescHint')}</Hint>
          <Hint>
            {state.zielBeschreibung.length}/{TARGET_DESCRIPTION_LENGTH}
          </Hint>
        </div>
      </div>
    </section>
  );
}

function Hint({ children }: { children: ReactNode }) {
  return <p className="mt-1 text-sm text-soft tabular-nums">{children}</p>;
}

function ZielResultPreview({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const { ziel, investment } = calc.figures;
  // Not what the recorded best times promise: they say nothing about the target.
  const money = investment.personalkostenEinsparungProJahr + calc.state.weitereEinsparungenProJahr;
  const title = t('calc.savings.title') + useDemoMark(calc);
  return (
    <section className="card flex flex-col gap-3 p-4">
      <SectionHeading>{t('calc.sections.resultPreview')}</SectionHeading>
      <dl className="pairs gap-3 sm:grid sm:grid-cols-3">
        <MiniStat
          label={t('calc.results.customerTakt')}
          value={formatFigure(ziel.kundentaktSec)}
          unit={t('calc.timeUnits.sec')}
        />
        <MiniStat label={t('calc.results.oee')} value={formatFigure(ziel.oee)} unit={t('calc.units.pct')} />
        <MiniStat label={t('calc.results.throughputTime')} value={formatDuration(ziel.montageZeitGesamtSec, t)} />
      </dl>
      {money > 0 ? (
        <SavingsBox title={title} value={`~${formatPerYear(money)}`} tone="money" hint={t('calc.savings.totalSavingsHint')} />
      ) : (
        <SavingsBox title={title} value={formatPerYear()} tone="none" hint={t('calc.savings.enterZielHint')} />
      )}
    </section>
  );
}
