import { IconBolt } from '@tabler/icons-react';
import { disruptionColor } from '../dashboard/kpiFormat';
import { isEntered } from '../figures/calcState';
import { useDomainTranslation } from '../i18n/domain';
import { formatDay, formatPercent, formatRounded } from '../i18n/format';
import { sideName } from '../i18n/ownWord';
import { ComparisonTable } from './ComparisonTable';
import { overviewRows } from './comparison';
import { PaybackTile, ResultTile, ResultTiles, SectionHeading, useDemoMark } from './Figures';
import { UNKNOWN } from './format';
import { savingsTiles } from './savingsTiles';
import type { Calculator } from './useCalculator';
import { type ComparisonChoice, VisualComparison } from './VisualComparison';

interface OverviewTabProps {
  calc: Calculator;
  comparison: ComparisonChoice;
  onComparison: (choice: ComparisonChoice) => void;
}

export function OverviewTab({ calc, comparison, onComparison }: OverviewTabProps) {
  const { state, figures } = calc;
  return (
    <div className="flex flex-col gap-4">
      <TargetBox calc={calc} />
      <DisruptionShareBadge share={figures.ist.stoerungsanteilPct ?? 0} isDemo={calc.isDemo} />
      <ComparisonTable rows={overviewRows(state, figures.ist, figures.ziel)} isDemo={calc.holdsDemo} />
      <SavingsSummary calc={calc} />
      <VisualComparison calc={calc} choice={comparison} onChoice={onComparison} />
      <LineBalancing
        ist={state.ist.montageSchritte}
        ziel={figures.ziel.montageZeitGesamtSec === undefined ? undefined : state.ziel.montageSchritte}
      />
      <InvestmentOverview calc={calc} />
    </div>
  );
}

function TargetBox({ calc: { state } }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  if (!state.zielBeschreibung && !state.zielDatum) return null;
  return (
    <section className="card border-l-4 border-l-primary p-4">
      <h2 className="text-sm text-soft">{t('calc.targetState')}</h2>
      {state.zielDatum && <p className="font-bold">Deadline: {formatDay(state.zielDatum)}</p>}
      {state.zielBeschreibung && <p className="break-words">{state.zielBeschreibung}</p>}
    </section>
  );
}

const SHARE_LOOKS = {
  good: { text: 'text-good', color: '#22c55e' },
  warn: { text: 'text-warn', color: '#f59e0b' },
  bad: { text: 'text-bad', color: '#ef4444' },
};

/** A traffic light for the share of the working time that disruptions take. */
function DisruptionShareBadge({ share, isDemo }: { share: number; isDemo: boolean }) {
  const { t } = useDomainTranslation('calculator');
  const { text, color } = SHARE_LOOKS[disruptionColor(share)];
  return (
    <section className="card p-4">
      <p className="flex flex-wrap items-baseline gap-x-2">
        <span className="min-w-min flex-1 text-sm text-soft uppercase hyphens-auto">
          {t('calc.results.stoerungsanteil', { defaultValue: t('calc.fields.disruptionRate') })}
          {isDemo && ` (${t('calc.results.demoLabel')})`}
        </span>
        <strong className={`text-2xl tabular-nums ${text}`}>{formatPercent(share, 1)}</strong>
      </p>
      <div className="mt-2 h-2 overflow-hidden rounded-full bg-raised">
        <div className="h-full rounded-full" style={{ width: `${share}%`, background: color }} />
      </div>
    </section>
  );
}

function SavingsSummary({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const { tiles, hasData, needsSalary } = savingsTiles(calc.figures, {
    sec: t('calc.timeUnits.sec'),
    min: t('calc.timeUnits.min'),
  });
  return (
    <section className={`@container card p-4 ${hasData ? 'border-good' : ''}`}>
      <div className="flex flex-wrap items-baseline justify-between gap-x-4">
        <h2 className="flex items-center gap-2 text-xl font-bold wrap-anywhere hyphens-auto">
          <IconBolt size={20} aria-hidden className="text-warn" />
          {t('calc.savings.title') + useDemoMark(calc)}
        </h2>
        <span className="text-sm text-soft">{t('calc.savings.istToZiel')}</span>
      </div>
      <dl className="pairs mt-3 gap-3 sm:gap-x-6 sm:[--least:0%]">
        {tiles.map(({ label, value, positive }) => (
          <div key={label} className="flex flex-col-reverse justify-end">
            <dt className="text-sm text-soft hyphens-auto">{t(label)}</dt>
            <dd
              className={`text-xl font-bold whitespace-nowrap tabular-nums @max-[15rem]:whitespace-normal ${positive ? 'text-good' : 'text-soft'}`}
            >
              {value}
            </dd>
          </div>
        ))}
      </dl>
      {!hasData && <p className="mt-3 text-sm text-soft">{t('calc.savings.enterIstZielHint')}</p>}
      {needsSalary && <p className="mt-3 text-sm text-soft">{t('calc.savings.enterSalaryHint')}</p>}
    </section>
  );
}

interface LineBalancingProps {
  ist: readonly number[];
  /** Absent while the target has no step times. */
  ziel?: readonly number[];
}

/** The steps of both sides beside each other, all bars on one scale. */
function LineBalancing({ ist, ziel }: LineBalancingProps) {
  const { t } = useDomainTranslation('calculator');
  const scale = Math.max(1, ...ist, ...(ziel ?? []));
  return (
    <section className="card flex flex-col gap-3 p-4">
      <SectionHeading>{t('calc.sections.lineBalancing')}</SectionHeading>
      <ol className="flex flex-col gap-2">
        {ist.map((time, step) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a step is its place in the list
          <li key={step} className="grid grid-cols-[5rem_1fr_1fr] items-center gap-2">
            <span className="hyphens-auto break-words text-sm text-soft">{t('calc.stopwatch.stepName', { n: step + 1 })}</span>
            <BalanceBar seconds={time} scale={scale} className="bg-soft/40" />
            <BalanceBar seconds={ziel && (ziel[step] ?? 0)} scale={scale} className="bg-primary/40" />
          </li>
        ))}
      </ol>
      <p className="flex gap-4 text-sm text-soft">
        <span>
          <span className="mr-1 inline-block size-3 rounded-sm bg-soft/40 align-[-1px]" /> {sideName('ist')}
        </span>
        <span>
          <span className="mr-1 inline-block size-3 rounded-sm bg-primary/40 align-[-1px]" /> {sideName('ziel')}
        </span>
      </p>
    </section>
  );
}

function BalanceBar({ seconds, scale, className }: { seconds: number | undefined; scale: number; className: string }) {
  const time = Math.max(0, seconds ?? 0);
  return (
    <span className="relative flex h-7 items-center justify-end overflow-hidden rounded bg-raised px-2 text-sm tabular-nums">
      <span className={`absolute inset-y-0 left-0 ${className}`} style={{ width: `${(time / scale) * 100}%` }} />
      <span className="relative">{seconds === undefined ? UNKNOWN : `${formatRounded(time, 1)}s`}</span>
    </span>
  );
}

function InvestmentOverview({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const { investment } = calc.figures;
  const eur = t('calc.units.eur');
  // The budget is what is saved until the investment is to have paid back.
  const hasBudget = isEntered(calc.state, 'erwarteteAmortisationMonate');
  const budget = (amount: number) => (hasBudget ? { value: formatRounded(amount, 2), unit: eur } : { value: UNKNOWN });
  const ifPositive = (amount: number) => (amount > 0 ? 'success' : undefined);
  return (
    <section className="flex flex-col gap-3">
      <SectionHeading>{t('calc.sections.investAmortization') + useDemoMark(calc)}</SectionHeading>
      <ResultTiles columns="md:grid-cols-3">
        <ResultTile label={t('calc.results.totalInvestment')} value={formatRounded(investment.gesamtInvestition, 2)} unit={eur} />
        <ResultTile
          label={t('calc.results.personnelSavingsYear')}
          value={formatRounded(investment.personalkostenEinsparungProJahr, 2)}
          unit={eur}
          tone={ifPositive(investment.personalkostenEinsparungProJahr)}
        />
        <ResultTile
          label={t('calc.results.totalSavingsYear')}
          value={formatRounded(investment.gesamtEinsparungProJahr, 2)}
          unit={eur}
          tone={ifPositive(investment.gesamtEinsparungProJahr)}
        />
        <PaybackTile calc={calc} isKnown={investment.gesamtInvestition !== 0 || investment.gesamtEinsparungProJahr !== 0} />
        <ResultTile label={t('calc.results.totalBudget')} {...budget(investment.gesamtBudget)} />
        <ResultTile
          label={t('calc.results.remainingBudget')}
          {...budget(investment.verbleibendesBudget)}
          tone={hasBudget ? (investment.verbleibendesBudget >= 0 ? 'success' : 'danger') : undefined}
        />
      </ResultTiles>
    </section>
  );
}
