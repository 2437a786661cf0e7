/*
 * Shows recorded times with a row for each planned cycle and a column for each step, and marks the
 * best total. For printing, the steps are split over several tables, each with the cycle's number
 * and total. Live values go only to the row being recorded; the others keep equal props, so their
 * memo can skip them at a tap.
 */
import { IconStarFilled } from '@tabler/icons-react';
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { formatSeconds } from '../i18n/format';
import { softEdge } from '../ui/softEdge';
import { usePrinting } from '../ui/usePrinting';
import { bestTotal } from './bestTotal';
import { dotGradient } from './gradients';
import { displayStepName } from './stepNames';
import type { RecordedCycle, RecordedLap, ResultsTableProps } from './types';

/** On paper the other columns go below. */
const STEPS_ON_SHEET = 6;

/** The laps of every cycle, one row per planned cycle, the newest on top. */
export const ResultsTable = memo(function ResultsTable(props: ResultsTableProps) {
  const stepCount = props.stepNames.length;
  const perTable = usePrinting() ? STEPS_ON_SHEET : stepCount;
  // Fourteen steps on paper give ceil(14 / 6) = 3 tables, with the steps 0 to 5, 6 to 11, and 12
  // and 13. On screen perTable is the step count itself, so one table holds them all.
  const tables = Math.max(1, Math.ceil(stepCount / perTable));
  return Array.from({ length: tables }, (_, i) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a table is its place
    <StepsTable key={i} {...props} from={i * perTable} to={Math.min((i + 1) * perTable, stepCount)} />
  ));
});

/** Which steps are columns of one table. */
interface ShownSteps {
  /**
   * Step indices from 0; from is included and to is not, as in slice.
   */
  from: number;
  to: number;
}

function StepsTable({ from, to, ...props }: ResultsTableProps & ShownSteps) {
  const { cycles, stepNames, rowCount, running, cycleIndex, stepIndex, currentLaps } = props;
  const { t, i18n } = useTranslation('recording');
  // Taken from whole cycles, not from the columns shown, so all tables of a printout mark the same
  // row.
  const best = bestTotal(cycles);
  // The minimum width grows with the columns: six steps need 13 + 6 × 5.5 = 46rem. On anything
  // narrower the section scrolls sideways.
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls the wide table
    <section ref={softEdge} className="scroll-x" aria-label={t('times.cycleResults')} tabIndex={0}>
      <table className="w-full table-fixed text-right text-sm tabular-nums" style={{ minWidth: `${13 + (to - from) * 5.5}rem` }}>
        <thead className="text-soft">
          <tr>
            <th scope="col" className="sticky left-0 w-20 bg-card p-2 pl-4 text-left align-bottom font-medium">
              {t('times.cycleColumn')}
            </th>
            {stepNames.slice(from, to).map((name, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a column is a step's place
              <th key={index} scope="col" className="hyphens-auto break-words p-2 align-bottom font-medium">
                {name ? displayStepName(name, t) : `S${from + index + 1}`}
              </th>
            ))}
            <th scope="col" className="w-32 p-2 pr-4 align-bottom font-medium">
              {t('times.totalColumn')}
            </th>
          </tr>
        </thead>
        {/* Its rows are drawn again only when they change, or when figures are written in another way. */}
        <tbody key={i18n.language}>
          {Array.from({ length: rowCount }, (_, index) => {
            // Without this check each row would get the live laps and be drawn again at every tap.
            const isRunning = running && index === cycleIndex;
            return (
              <ResultRow
                // biome-ignore lint/suspicious/noArrayIndexKey: a row is its cycle's index
                key={index}
                index={index}
                from={from}
                to={to}
                cycle={cycles[index]}
                isBest={cycles[index]?.totalMs === best}
                currentLaps={isRunning ? currentLaps : undefined}
                currentStep={isRunning ? stepIndex : undefined}
              />
            );
          }).reverse()}
        </tbody>
      </table>
    </section>
  );
}

interface ResultRowProps extends ShownSteps {
  index: number;
  cycle: RecordedCycle | undefined;
  /**
   * Cycles that tie for the best total are all marked.
   */
  isBest: boolean;
  /** The laps of this cycle while it is being recorded. */
  currentLaps: readonly RecordedLap[] | undefined;
  currentStep: number | undefined;
}

function rowTone({ cycle, isBest, currentLaps }: ResultRowProps): string {
  if (cycle) return isBest ? 'text-good font-bold' : '';
  return currentLaps ? 'text-accent' : 'text-soft';
}

/**
 * The memo compares props by identity, so it spares finished rows only while their cycle objects
 * stay the same from one render to the next.
 */
const ResultRow = memo(function ResultRow(props: ResultRowProps) {
  const { index, from, to, cycle, isBest, currentLaps, currentStep } = props;
  // A finished cycle's own laps come before the live ones. A row still to come has neither: its
  // dot stays grey and its cells show a dash, as does a lap without a time or with a time of 0.
  const laps = cycle?.steps ?? currentLaps;
  return (
    <tr className={`border-t border-line ${rowTone(props)}`}>
      <th scope="row" className="sticky left-0 bg-card p-2 pl-4 text-left font-medium">
        <span
          className="mr-2 inline-block size-3 rounded-full bg-line align-[-1px]"
          style={laps && { background: dotGradient(index) }}
        />
        {index + 1}
      </th>
      {Array.from({ length: to - from }, (_, i) => from + i).map((step) => (
        <td key={step} className={`p-2 ${!cycle && step === currentStep ? 'animate-pulse' : ''}`}>
          {laps?.[step]?.deltaMs ? formatSeconds(laps[step].deltaMs) : '—'}
        </td>
      ))}
      <td className={`p-2 pr-4 font-bold ${cycle && !isBest ? 'text-primary' : ''}`}>
        {isBest && <IconStarFilled size={12} aria-hidden className="mr-1 inline align-[-1px]" />}
        {cycle ? formatSeconds(cycle.totalMs) : '—'}
      </td>
    </tr>
  );
});
