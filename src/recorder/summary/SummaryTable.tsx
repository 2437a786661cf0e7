import { IconBolt, IconChevronLeft, IconChevronRight, IconCoin, IconStarFilled } from '@tabler/icons-react';
import { type CSSProperties, memo, type ReactNode, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Step } from '../../db/types';
import { cycleTotalAt, type StepStats, stepStats } from '../../figures/steps';
import { formatEuro, formatNumber, formatPercent, formatSeconds } from '../../i18n/format';
import { BOLD, textWidth } from '../../lib/fitText';
import { IconButton } from '../../ui/IconButton';
import { softEdge } from '../../ui/softEdge';
import { usePrinting } from '../../ui/usePrinting';
import { shownSteps } from '../stepNames';
import { CalculationGuide } from './CalculationGuide';
import { CostFields, type CostFieldsProps } from './CostFields';
import { cyclesByTable, followingWindowStart, lastMeasuredCycle, SUMMARY_WINDOW_CYCLES } from './cycleWindow';
import { type SummaryFigures, summaryFigures } from './figures';

export type SummaryStep = Pick<Step, 'nr' | 'name' | 'measurements' | 'previousRecordings'> & { id?: number };

interface SummaryTableProps extends CostFieldsProps {
  steps: readonly SummaryStep[];
  totalCycles: number;
}

const NOTHING = '--';

/** The share of the table's width that the names have; the other columns divide the rest evenly. */
const NAME_COLUMN = 22;

interface FigureColumn {
  headKey: string;
  headTone?: string;
  tone: string;
  of: (stats: StepStats) => number;
  /** Stands in the last row, where the column has a total. */
  totalMs?: (figures: SummaryFigures) => number;
}

/** What is said of each step, behind its cycles. */
const FIGURES: readonly FigureColumn[] = [
  { headKey: 'summary.avg', tone: 'text-primary', of: ({ avgMs }) => avgMs },
  {
    headKey: 'summary.min',
    headTone: 'text-good',
    tone: 'font-bold text-good',
    of: ({ minMs }) => minMs,
    totalMs: ({ fastestMs }) => fastestMs,
  },
  { headKey: 'summary.max', tone: 'text-warn', of: ({ maxMs }) => maxMs },
];

const NO_FIGURES: typeof FIGURES = [];

/** The middle of the first column with a total, under which the figures below the table stand. */
function totalColumnCenter(shownCycles: number): string {
  const columnsBefore = shownCycles + FIGURES.findIndex(({ totalMs }) => totalMs);
  return `${NAME_COLUMN + ((columnsBefore + 0.5) / (shownCycles + FIGURES.length)) * (100 - NAME_COLUMN)}%`;
}

/** What the measured steps say about time and money. It stores nothing: its owner keeps the steps and the cost inputs. */
export function SummaryTable({ steps, totalCycles, ...costs }: SummaryTableProps) {
  const { t } = useTranslation('recording');
  const { annualSalary, multiplier, weeklyHours, cyclesPerDay } = costs;
  const figures = useMemo(
    () => summaryFigures(steps, { annualSalary, multiplier, weeklyHours, cyclesPerDay }),
    [steps, annualSalary, multiplier, weeklyHours, cyclesPerDay],
  );
  const [start, setStart] = useFollowingWindow(steps, totalCycles);
  const shownCycles = Math.min(SUMMARY_WINDOW_CYCLES, totalCycles - start);
  const cycles = useMemo(() => Array.from({ length: shownCycles }, (_, i) => start + i), [start, shownCycles]);
  const names = useMemo(() => shownSteps(steps, t).map(({ name }) => name), [steps, t]);
  const printing = usePrinting();
  const tables = printing ? printedCycles(steps, totalCycles) : [cycles];
  const perYear = (amount: number) => `${formatEuro(amount)} ${t('summaryTable.annualSavings')}`;

  return (
    <div
      className="@container flex flex-col gap-3"
      style={{ '--total-center': totalColumnCenter(cycles.length) } as CSSProperties}
    >
      {totalCycles > SUMMARY_WINDOW_CYCLES && !printing && (
        <div className="flex items-center justify-end gap-1">
          <IconButton
            icon={IconChevronLeft}
            label={t('summaryTable.prevCycles')}
            disabled={start === 0}
            onClick={() => setStart(start - 1)}
          />
          <span className="text-sm tabular-nums">
            Z{start + 1}–Z{start + cycles.length} / {totalCycles}
          </span>
          <IconButton
            icon={IconChevronRight}
            label={t('summaryTable.nextCycles')}
            disabled={start + cycles.length >= totalCycles}
            onClick={() => setStart(start + 1)}
          />
        </div>
      )}

      {tables.map((shown, i) => (
        <TimesTable
          // biome-ignore lint/suspicious/noArrayIndexKey: a table is its place
          key={i}
          steps={steps}
          names={names}
          cycles={shown}
          columns={i === tables.length - 1 ? FIGURES : NO_FIGURES}
          figures={figures}
        />
      ))}

      <FigureBox
        title={t('summaryTable.allRecordings')}
        note={
          figures.savingsMs > 0
            ? t('summaryTable.savingsLabel', {
                time: formatSeconds(figures.savingsMs),
                percent: formatNumber(figures.savingsPct, 1),
              })
            : NOTHING
        }
      >
        <p className="text-xl font-bold text-good">
          <StarredTime ms={figures.fastestMsAll} />
        </p>
        <p className="text-xs text-soft">{t('summaryTable.fastestPossible')}</p>
      </FigureBox>

      <FigureBox
        icon={<IconBolt size={18} aria-hidden className="flex-none text-warn" />}
        title={t('summaryTable.savingsPotential')}
        note={t('summaryTable.savingsDesc')}
      >
        {figures.savingsMs > 0 ? (
          <>
            <p className="text-xl font-bold">{formatSeconds(figures.savingsMs)}</p>
            <p className="text-sm text-soft">({formatPercent(figures.savingsPct, 1)})</p>
            {/* The calculator's salary may not be entered yet. */}
            {figures.savingsPerCycle > 0 && (
              <>
                <p className="text-sm">{formatEuro(figures.savingsPerCycle)}</p>
                <p className="text-sm font-semibold">{perYear(figures.annualSavings)}</p>
              </>
            )}
          </>
        ) : (
          NOTHING
        )}
      </FigureBox>

      <FigureBox
        icon={<IconCoin size={18} aria-hidden className="flex-none text-primary" />}
        title={t('summaryTable.processCost')}
        note={t('summaryTable.processCostDesc')}
      >
        {figures.costPerCycle > 0 ? (
          <>
            <p className="text-xl font-bold">{formatEuro(figures.costPerCycle)}</p>
            <p className="text-sm font-semibold">{perYear(figures.annualCost)}</p>
          </>
        ) : (
          NOTHING
        )}
      </FigureBox>

      <p className="text-xs text-soft">{t('summaryTable.legend')}</p>
      <CostFields {...costs} />
      <CalculationGuide />
    </div>
  );
}

interface TimesTableProps {
  steps: readonly SummaryStep[];
  names: readonly string[];
  cycles: number[];
  /** What stands behind the cycles. */
  columns: readonly FigureColumn[];
  figures: SummaryFigures;
}

function TimesTable({ steps, names, cycles, columns, figures }: TimesTableProps) {
  const { t, i18n } = useTranslation('recording');
  const cycleTotals = cycles.map((cycle) => cycleTotalAt(steps, cycle));
  const width = (columnWidth(steps, cycles) * (cycles.length + columns.length)) / (1 - NAME_COLUMN / 100);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it where it is wider than its frame
    <section ref={softEdge} tabIndex={0} aria-label={t('view.table')} className="scroll-x">
      <table className="w-full table-fixed text-sm tabular-nums" style={{ minWidth: `max(32rem, ${width}rem)` }}>
        <thead className="text-soft">
          <tr className="border-b border-line">
            <th
              scope="col"
              className="sticky left-0 bg-card py-2 pr-2 text-left font-medium"
              style={{ width: `${NAME_COLUMN}%` }}
            >
              {t('summary.step')}
            </th>
            {cycles.map((cycle) => (
              <th key={cycle} scope="col" className="px-1 py-2 text-center font-medium">
                Z{cycle + 1}
              </th>
            ))}
            {columns.map(({ headKey, headTone = '' }) => (
              <th key={headKey} scope="col" className={`px-1 py-2 text-center font-medium ${headTone}`}>
                {t(headKey)}
              </th>
            ))}
          </tr>
        </thead>
        {/* Its rows are drawn again only when they change, or when figures are written in another way. */}
        <tbody key={i18n.language}>
          {steps.map((step, i) => (
            <StepFigures key={step.id ?? `nr${step.nr}`} step={step} name={names[i] ?? ''} cycles={cycles} columns={columns} />
          ))}
        </tbody>
        <tfoot>
          <tr className="border-t-2 border-line font-bold">
            <th scope="row" className="sticky left-0 bg-card py-2 pr-2 text-left">
              {t('summaryTable.totalRow')}
            </th>
            {cycles.map((cycle, column) => (
              <td key={cycle} className="px-1 py-2 text-center">
                {secondsOrNothing(cycleTotals[column] ?? 0)}
              </td>
            ))}
            {/* A star stands before its column: the one there has no total. */}
            {columns.map(({ headKey, headTone = '', totalMs }) => (
              <td key={headKey} className={`px-1 py-2 text-center *:-ml-4.5 ${headTone}`}>
                {totalMs && <StarredTime ms={totalMs(figures)} />}
              </td>
            ))}
          </tr>
        </tfoot>
      </table>
    </section>
  );
}

interface StepFiguresProps {
  step: SummaryStep;
  name: string;
  cycles: number[];
  columns: readonly FigureColumn[];
}

const StepFigures = memo(function StepFigures({ step, name, cycles, columns }: StepFiguresProps) {
  const stats = stepStats(step);
  return (
    <tr className="border-b border-line last:border-0">
      <th scope="row" className="sticky left-0 hyphens-auto break-words bg-card py-2 pr-2 text-left leading-tight font-normal">
        {name}
      </th>
      {cycles.map((cycle) => {
        const ms = step.measurements[cycle]?.deltaMs;
        const best = stats.count > 1 && ms === stats.minMs;
        return (
          <td key={cycle} className={`px-1 py-2 text-center ${best ? 'font-bold text-good' : ''}`}>
            {ms === undefined ? NOTHING : formatSeconds(ms)}
          </td>
        );
      })}
      {columns.map(({ headKey, tone, of }) => (
        <td key={headKey} className={`px-1 py-2 text-center ${tone}`}>
          {stats.count > 0 ? formatSeconds(of(stats)) : NOTHING}
        </td>
      ))}
    </tr>
  );
});

interface FigureBoxProps {
  icon?: ReactNode;
  title: string;
  note: string;
  children: ReactNode;
}

/** Words on the left, their figures under the table's column of minimums where there is room for both. */
function FigureBox({ icon, title, note, children }: FigureBoxProps) {
  return (
    <div className="grid items-center gap-y-2 rounded-control border border-line py-3 @2xl:grid-cols-[calc(var(--total-center)-5.5rem)_11rem]">
      <div className="px-3">
        <h3 className="flex items-center gap-1.5 font-semibold wrap-anywhere hyphens-auto">
          {icon}
          {title}
        </h3>
        <p className="text-sm text-soft">{note}</p>
      </div>
      <div className="px-3 tabular-nums @2xl:px-0 @2xl:text-center">{children}</div>
    </div>
  );
}

function StarredTime({ ms }: { ms: number }) {
  if (ms === 0) return NOTHING;
  return (
    <span className="inline-flex items-center gap-1">
      <IconStarFilled size={14} aria-hidden />
      {formatSeconds(ms)}
    </span>
  );
}

/** What a column needs for the longest time and to stay apart from the next, in rem. */
function columnWidth(steps: readonly SummaryStep[], cycles: readonly number[]): number {
  const totals = cycles.map((cycle) => cycleTotalAt(steps, cycle));
  const longest = formatSeconds(Math.max(...totals, ...steps.map((step) => stepStats(step).maxMs)));
  return textWidth(longest.replace(/\d/g, '0'), 0.875, BOLD) + 0.75;
}

/** What a sheet of paper leaves beside the names, in rem. */
const SHEET_WIDTH = 38;

function printedCycles(steps: readonly SummaryStep[], totalCycles: number): number[][] {
  const count = lastMeasuredCycle(steps, totalCycles) + 1;
  const width = columnWidth(steps, [...Array(count).keys()]);
  return cyclesByTable(count, Math.max(FIGURES.length, Math.floor(SHEET_WIDTH / width)), FIGURES.length);
}

function secondsOrNothing(ms: number): string {
  return ms === 0 ? NOTHING : formatSeconds(ms);
}

/** The first cycle shown: it follows the measuring, and in between the user moves it. */
function useFollowingWindow(steps: readonly SummaryStep[], totalCycles: number) {
  const last = lastMeasuredCycle(steps, totalCycles);
  const [shown, setShown] = useState(() => ({ last, totalCycles, start: followingWindowStart(last, totalCycles) }));
  const moved = shown.last !== last || shown.totalCycles !== totalCycles;
  const start = moved ? followingWindowStart(last, totalCycles) : shown.start;
  if (moved) setShown({ last, totalCycles, start });
  return [start, (next: number) => setShown({ last, totalCycles, start: next })] as const;
}
