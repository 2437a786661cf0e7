import { IconBolt } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { isEntered } from '../figures/calcState';
import { useDomainTranslation } from '../i18n/domain';
import { formatRounded } from '../i18n/format';
import { formatFigure, UNKNOWN } from './format';
import type { Calculator } from './useCalculator';

/**
 * Stands behind the name of what rests on figures of the demo. A recording linked to it ends the preview, but not what else
 * the demo entered.
 */
export function useDemoMark({ holdsDemo }: Calculator): string {
  const { t } = useDomainTranslation('calculator');
  return holdsDemo ? ` (${t('calc.results.demoLabel')})` : '';
}

export function SectionHeading({ children }: { children: ReactNode }) {
  return <h2 className="text-xl font-bold">{children}</h2>;
}

/** A small label above a figure. */
export function MiniStat({ label, value, unit }: { label: string; value: string; unit?: string }) {
  return (
    <div className="flex flex-col justify-between">
      <dt className="text-xs text-soft hyphens-auto">{label}</dt>
      <dd className="text-xl font-bold tabular-nums">
        {value}
        {unit && value !== UNKNOWN && <span className="text-sm font-normal text-soft"> {unit}</span>}
      </dd>
    </div>
  );
}

type Tone = 'success' | 'danger';

const TONES: Record<Tone, string> = { success: 'text-good', danger: 'text-bad' };

interface ResultTileProps {
  label: string;
  value: string;
  unit?: string;
  tone?: Tone;
  subtitle?: string;
}

export function ResultTile({ label, value, unit, tone, subtitle }: ResultTileProps) {
  return (
    <div className="card flex flex-col gap-1 p-3 sm:p-4">
      <dt className="text-sm text-soft hyphens-auto">{label}</dt>
      <dd className={`text-xl font-bold break-words tabular-nums sm:text-2xl ${tone ? TONES[tone] : ''}`}>
        {value}
        {unit && <span className="text-sm font-normal text-soft"> {unit}</span>}
      </dd>
      {subtitle && <dd className="text-sm text-soft">{subtitle}</dd>}
    </div>
  );
}

interface PaybackTileProps {
  calc: Calculator;
  /** Whether there is enough to tell. */
  isKnown: boolean;
  showsTarget?: boolean;
}

/** How long the investment takes to pay back: good or bad by the target that somebody entered, or where it never does. */
export function PaybackTile({ calc: { state, figures }, isKnown, showsTarget }: PaybackTileProps) {
  const { t } = useDomainTranslation('calculator');
  const label = t('calc.results.amortization');
  const months = figures.investment.amortisationMonate;
  const target = state.erwarteteAmortisationMonate;
  const hasTarget = isEntered(state, 'erwarteteAmortisationMonate');
  if (!isKnown) return <ResultTile label={label} value={UNKNOWN} />;
  if (!Number.isFinite(months)) return <ResultTile label={label} value={t('calc.results.never')} tone="danger" />;
  return (
    <ResultTile
      label={label}
      value={formatFigure(months)}
      unit={t('calc.results.months')}
      tone={hasTarget ? (months <= target ? 'success' : 'danger') : undefined}
      subtitle={showsTarget && hasTarget ? t('calc.results.targetLabel', { months: formatRounded(target, 2) }) : undefined}
    />
  );
}

export function ResultTiles({ columns, children }: { columns: string; children: ReactNode }) {
  return <dl className={`pairs gap-2 sm:grid sm:grid-cols-2 sm:gap-3 ${columns}`}>{children}</dl>;
}

export interface SavingsBoxProps {
  title: string;
  value: string;
  /** Money speaks louder than time, and time louder than nothing. */
  tone: 'money' | 'time' | 'none';
  hint: string;
  children?: ReactNode;
}

const VALUE_TONES = { money: 'text-good', time: 'text-primary', none: 'text-soft' };

/** What could be saved, in one line, with a word on where the figure comes from. */
export function SavingsBox({ title, value, tone, hint, children }: SavingsBoxProps) {
  return (
    <div className={`rounded-control border bg-card p-3 ${tone === 'money' ? 'border-good' : 'border-line'}`}>
      <div className="flex flex-wrap items-center justify-between gap-x-4">
        <span className="flex items-center gap-2 font-semibold">
          <IconBolt size={18} aria-hidden className="text-warn" />
          {title}
        </span>
        <span className={`text-xl font-bold tabular-nums ${VALUE_TONES[tone]}`}>{value}</span>
      </div>
      <p className="mt-1 text-sm text-soft">{hint}</p>
      {children}
    </div>
  );
}
