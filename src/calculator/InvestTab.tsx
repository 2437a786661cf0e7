import { IconX } from '@tabler/icons-react';
import { type ReactNode, useState } from 'react';
import type { Investment } from '../db/types';
import { DEMO_CALC_STATE, isEntered } from '../figures/calcState';
import { investmentName } from '../figures/investmentName';
import { difference } from '../figures/kpis';
import { useDomainTranslation } from '../i18n/domain';
import { formatNumber, formatPercent, formatRounded, labelled } from '../i18n/format';
import { IconButton } from '../ui/IconButton';
import { NumberField } from '../ui/NumberField';
import { onFirstTap } from '../ui/onFirstTap';
import { CalcNumberField } from './CalcNumberField';
import { employeeUnit } from './comparisonMetrics';
import { DEMO_LOOK, selectAll } from './demoField';
import {
  addInvestment,
  putBackInvestment,
  removeInvestment,
  type SharedField,
  setInvestmentAmount,
  setInvestmentName,
  setShared,
} from './edits';
import { PaybackTile, ResultTile, ResultTiles, SectionHeading, useDemoMark } from './Figures';
import { formatEmployees } from './format';
import type { Calculator } from './useCalculator';

const MONEY_INPUTS: readonly { field: SharedField; label: string; unit: string }[] = [
  { field: 'personalkostenProJahr', label: 'calc.fields.personnelCostPerYear', unit: 'calc.units.eur' },
  { field: 'weitereEinsparungenProJahr', label: 'calc.fields.additionalSavings', unit: 'calc.units.eur' },
  { field: 'erwarteteAmortisationMonate', label: 'calc.fields.expectedAmortization', unit: 'calc.results.months' },
];

export function InvestTab({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const { state, change, holdsDemo } = calc;
  return (
    <div className="flex flex-col gap-4">
      <section className="card flex flex-col gap-4 p-4">
        <SectionHeading>{t('calc.sections.personnelCostsSavings')}</SectionHeading>
        <div className="grid gap-3 sm:grid-cols-3">
          {MONEY_INPUTS.map(({ field, label, unit }) => (
            <CalcNumberField
              key={field}
              label={t(label)}
              unit={t(unit)}
              value={state[field]}
              isEntered={isEntered(state, field)}
              onChange={(value) => change(setShared(field, value))}
              isDemo={holdsDemo}
              placeholder={DEMO_CALC_STATE[field]}
            />
          ))}
        </div>
        <SavingsLines calc={calc} />
      </section>
      <section className="card flex flex-col gap-3 p-4">
        <SectionHeading>{t('calc.sections.investPositions')}</SectionHeading>
        <ol className="flex flex-col gap-2 empty:hidden">
          {state.investments.map((investment, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a position is its place in the list
            <InvestmentRow key={row} calc={calc} row={row} investment={investment} />
          ))}
        </ol>
        <button type="button" className="btn btn-plain self-start px-2 text-primary" onClick={() => change(addInvestment)}>
          {t('calc.addPosition')}
        </button>
      </section>
      <InvestmentResultTiles calc={calc} />
    </div>
  );
}

function SavingsLines({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const demoMark = useDemoMark(calc);
  const { ist, ziel, investment, timeSavings } = calc.figures;
  const fewer = difference(ist.mitarbeiterProTag, ziel.mitarbeiterProTag);
  const isKnown = ist.mitarbeiterProTag !== undefined && ziel.mitarbeiterProTag !== undefined;
  const total = investment.gesamtEinsparungProJahr;
  return (
    <dl className="rounded-control bg-raised p-3">
      <Line label={t('calc.results.maReduction')}>
        {formatEmployees(ist.mitarbeiterProTag)} → {formatEmployees(ziel.mitarbeiterProTag)}
        {isKnown && ` (${fewer > 0 ? '-' : ''}${formatEmployees(Math.abs(fewer))} ${employeeUnit(t)})`}
      </Line>
      <Line label={t('calc.results.personnelSavingPerYear')}>
        {formatRounded(investment.personalkostenEinsparungProJahr, 2)} EUR
      </Line>
      {timeSavings > 0 && <Line label={t('calc.results.timeOptimization')}>{formatNumber(timeSavings, 0)} EUR</Line>}
      {total > 0 && (
        <Line label={t('calc.results.totalSavingsYear') + demoMark} className="mt-2 border-t border-line pt-2 font-bold">
          {formatNumber(total, 0)} EUR
        </Line>
      )}
    </dl>
  );
}

function Line({ label, className = '', children }: { label: string; className?: string; children: ReactNode }) {
  return (
    <div className={`flex flex-wrap justify-between gap-x-4 ${className}`}>
      <dt>{label}</dt>
      <dd className="ml-auto tabular-nums">{children}</dd>
    </div>
  );
}

function InvestmentRow({ calc, row, investment }: { calc: Calculator; row: number; investment: Investment }) {
  const { t } = useDomainTranslation('calculator');
  const { change, holdsDemo } = calc;
  const demoLook = holdsDemo ? DEMO_LOOK : '';
  const [isTyping, setTyping] = useState(false);
  const id = `investment-${row}`;
  const shownName = investmentName(investment, t);
  /** The labels head the first row and name the fields of the others without being seen. */
  const nameOf = (label: string) => (row === 0 ? label : labelled(t('calc.positionN', { n: row + 1 }), label));
  return (
    <li className="flex flex-wrap items-end gap-2">
      <div className={`min-w-0 flex-auto basis-34 ${demoLook}`}>
        <label htmlFor={id} className={row === 0 ? 'label' : 'sr-only'}>
          {nameOf(t('calc.fields.designation'))}
        </label>
        <input
          id={id}
          className="field"
          placeholder={t('calc.positionN', { n: row + 1 })}
          maxLength={100}
          autoComplete="off"
          onFocus={holdsDemo ? selectAll : undefined}
          // Whoever types a name of the demo may go on with it.
          value={isTyping ? investment.name : shownName}
          onChange={(event) => {
            setTyping(true);
            change(setInvestmentName(row, event.target.value));
          }}
          onBlur={() => setTyping(false)}
        />
      </div>
      <div className="ml-auto flex items-end gap-2">
        <NumberField
          label={nameOf(t('calc.fields.amount'))}
          hideLabel={row > 0}
          className={`w-[5.5rem] flex-none sm:w-32 ${demoLook}`}
          onFocus={holdsDemo ? selectAll : undefined}
          value={investment.betrag === 0 ? undefined : investment.betrag}
          onChange={(amount) => change(setInvestmentAmount(row, amount ?? 0, holdsDemo ? undefined : shownName))}
        />
        <IconButton
          icon={IconX}
          className="btn-remove"
          label={t('calc.removePosition', { n: row + 1 })}
          // A double tap would also remove the position that moves up.
          onClick={onFirstTap(() => {
            change(removeInvestment(row));
            if (!shownName && !investment.betrag) return;
            calc.offer(shownName || t('calc.positionN', { n: row + 1 }), () => change(putBackInvestment(row, investment)));
          })}
        />
      </div>
    </li>
  );
}

function InvestmentResultTiles({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const { gesamtInvestition: invested, gesamtEinsparungProJahr: saved } = calc.figures.investment;
  const net = saved - invested;
  const tone = (good: boolean) => (saved === 0 ? undefined : good ? 'success' : 'danger');
  return (
    <section className="flex flex-col gap-3">
      <SectionHeading>{t('calc.sections.result') + useDemoMark(calc)}</SectionHeading>
      <ResultTiles columns="md:grid-cols-4">
        <ResultTile label={t('calc.results.totalInvestment')} value={formatNumber(invested, 0)} unit={t('calc.units.eur')} />
        <PaybackTile calc={calc} isKnown={saved !== 0} showsTarget />
        <ResultTile
          label={t('calc.results.netSavingsYear')}
          value={saved === 0 ? '—' : formatNumber(net, 0)}
          unit={saved === 0 ? undefined : t('calc.units.eur')}
          tone={tone(net >= 0)}
        />
        <ResultTile
          label={t('calc.results.roi')}
          value={saved === 0 || invested <= 0 ? '—' : formatPercent((net / invested) * 100)}
          tone={tone(invested <= 0 || net >= 0)}
        />
      </ResultTiles>
      {saved === 0 && invested > 0 && <p className="text-sm text-soft">{t('calc.hints.noSavingsYet')}</p>}
    </section>
  );
}
