import { Fragment, type ReactNode, useRef } from 'react';
import { DEMO_CALC_STATE, isEntered } from '../figures/calcState';
import { useDomain, useDomainTranslation } from '../i18n/domain';
import { formatRounded } from '../i18n/format';
import { CalcNumberField } from './CalcNumberField';
import { type Side, setField, setShared } from './edits';
import { SectionHeading } from './Figures';
import {
  AMOUNT_INPUTS,
  type AmountInput,
  CAPACITY_INPUTS,
  DEMAND_INPUTS,
  LOSS_INPUTS,
  type NumberInput,
  SHARED_INPUTS,
} from './inputs';
import type { Calculator } from './useCalculator';

interface SideProps {
  calc: Calculator;
  side: Side;
}

/** The inputs of one side, the same for both but for the figures that are entered only once. */
export function InputGroups({ calc, side }: SideProps) {
  const { t } = useDomainTranslation('calculator');
  return (
    <>
      <p className="text-soft">
        {t('calc.inputsFor')} <strong className="text-ink">{t(`calc.tabs.${side}`)}</strong>
      </p>
      <Group heading={t('calc.sections.personalCapacity')}>
        {CAPACITY_INPUTS.map((input) => (
          <SideField key={input.field} calc={calc} side={side} input={input} />
        ))}
        {side === 'ist' ? <SharedFields calc={calc} /> : <SharedFigures calc={calc} />}
      </Group>
      <Group heading={t('calc.sections.demandWorktime')}>
        {DEMAND_INPUTS.map((input) => (
          <SideField key={input.field} calc={calc} side={side} input={input} />
        ))}
      </Group>
      <Group
        heading={t('calc.sections.losses')}
        hint={t('calc.hints.scrapRate')}
        // On a phone each rate stands beside its amount, else above it.
        columns="pairs sm:grid sm:grid-flow-col sm:grid-cols-3 sm:grid-rows-2"
      >
        {LOSS_INPUTS.map((loss) => (
          <Fragment key={loss.field}>
            <SideField calc={calc} side={side} input={loss} />
            {AMOUNT_INPUTS.filter(({ rate }) => rate === loss.field).map((input) => (
              <AmountField key={input.rate} calc={calc} side={side} input={input} />
            ))}
          </Fragment>
        ))}
      </Group>
      <Group
        heading={t('calc.sections.nwzz')}
        hint={t(side === 'ist' ? 'calc.hints.nwzzImport' : 'calc.hints.nwzzImportZiel')}
        columns="grid sm:grid-cols-2"
      >
        <SideField
          calc={calc}
          side={side}
          input={{ field: 'nwzzSec', label: 'calc.fields.nwzz', unit: 'calc.timeUnits.sec' }}
          highlight
        />
      </Group>
    </>
  );
}

interface GroupProps {
  heading: string;
  hint?: string;
  columns?: string;
  children: ReactNode;
}

function Group({ heading, hint, columns = 'pairs sm:grid sm:grid-cols-3', children }: GroupProps) {
  return (
    <section className="card flex flex-col gap-3 p-4">
      <SectionHeading>{heading}</SectionHeading>
      <div className={`gap-3 ${columns}`}>{children}</div>
      {hint && <p className="text-sm text-soft">{hint}</p>}
    </section>
  );
}

function SideField({ calc, side, input, highlight }: SideProps & { input: NumberInput; highlight?: boolean }) {
  const { t } = useDomainTranslation('calculator');
  const { isAdmin } = useDomain();
  // Shifts follow each other, the teams of an office work at the same time.
  const shifts = input.ofAllShifts && !isAdmin ? Math.max(1, calc.state[side].schichtenProTag) : 1;
  const isMeasured = side === 'ist' && (input.field === 'nwzzSec' || input.field === 'stoerungsanteilPct');
  return (
    <CalcNumberField
      label={t(input.label)}
      unit={input.unit && t(input.unit)}
      value={calc.state[side][input.field]}
      isEntered={isEntered(calc.state[side], input.field)}
      onChange={(value) => calc.change(setField(side, input.field, value))}
      highlight={highlight}
      planned={side === 'ziel' && input.field === 'arbeitstageProJahr'}
      isDemo={calc.isDemo || (calc.holdsDemo && !isMeasured)}
      placeholder={DEMO_CALC_STATE[side][input.field] * shifts}
      max={input.max}
    />
  );
}

/** Enters a loss as minutes or pieces; what is stored is its rate. */
function AmountField({ calc, side, input }: SideProps & { input: AmountInput }) {
  const { t } = useDomainTranslation('calculator');
  const inputs = calc.state[side];
  const kpis = calc.figures[side];
  // The first key may replace the demo, whose working time and demand the amount being typed is still a part of.
  const whole = useRef(0);
  return (
    <CalcNumberField
      label={t(input.label)}
      unit={t(input.unit)}
      value={input.amount(inputs, kpis)}
      isEntered={input.whole(inputs, kpis) > 0 && isEntered(inputs, input.rate)}
      onFocus={() => {
        whole.current = input.whole(inputs, kpis);
      }}
      onChange={(amount) => {
        if (whole.current > 0) calc.change(setField(side, input.rate, amount && (amount / whole.current) * 100));
      }}
      isDemo={calc.holdsDemo && !input.readOnly}
      readOnly={input.readOnly}
    />
  );
}

function SharedFields({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  return SHARED_INPUTS.map(({ field, label, unit, max }) => (
    <CalcNumberField
      key={field}
      label={t(label)}
      unit={unit && t(unit)}
      value={calc.state[field]}
      isEntered={isEntered(calc.state, field)}
      onChange={(value) => calc.change(setShared(field, value))}
      isDemo={calc.holdsDemo}
      placeholder={DEMO_CALC_STATE[field]}
      max={max}
    />
  ));
}

/** The shared figures where they can only be read; an example stands in for what was not entered yet. */
function SharedFigures({ calc }: { calc: Calculator }) {
  const { t } = useDomainTranslation('calculator');
  const { state } = calc;
  return SHARED_INPUTS.map(({ field, label, unit }) => (
    <div key={field} className="flex flex-col justify-end">
      <span className="label">
        {t(label)}
        {unit && ` (${t(unit)})`}
      </span>
      <span
        className={`flex min-h-11 items-center rounded-control border px-3 tabular-nums ${isEntered(state, field) ? 'border-transparent bg-raised text-soft' : 'border-line text-soft/80 print:text-transparent'}`}
      >
        {formatRounded((isEntered(state, field) ? state : DEMO_CALC_STATE)[field], 2)}
      </span>
    </div>
  ));
}
