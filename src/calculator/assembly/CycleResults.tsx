/*
 * Shows the recorded cycles of an assembly as a table. While no cycle is complete and no recording
 * runs, the screen gets a sample table worked out from the step times, and a printout gets only
 * UNKNOWN. The sample multiplies each step time by one factor per row, so its rows and totals
 * change with the times that are entered.
 */
import { sum } from '../../figures/steps';
import { useDomainTranslation } from '../../i18n/domain';
import { formatNumber } from '../../i18n/format';
import { shortenApart } from '../../lib/fitText';
import { ResultsTable } from '../../recorder/ResultsTable';
import type { RecorderProgress } from '../../recorder/types';
import { softEdge } from '../../ui/softEdge';
import { usePrinting } from '../../ui/usePrinting';
import { UNKNOWN } from '../format';

interface CycleResultsProps {
  progress: RecorderProgress;
  stepNames: readonly string[];
  stepTimes: readonly number[];
  plannedCycles: number;
}

/** The recorded cycles; before the first one is complete, what such a table will look like on the screen. */
export function CycleResults({ progress, stepNames, stepTimes, plannedCycles }: CycleResultsProps) {
  const printing = usePrinting();
  // A running recording counts as not empty even before its first cycle is complete, so the real
  // table replaces the sample as soon as recording starts.
  const isEmpty = progress.cycles.length === 0 && !progress.running;
  if (isEmpty) return printing ? UNKNOWN : <SampleCycles stepNames={stepNames} stepTimes={stepTimes} />;
  return <ResultsTable {...progress} stepNames={stepNames} rowCount={plannedCycles} />;
}

/**
 * One factor for each sample row: a step of 20 s reads 20s, 19s and 21s. The factors are also the
 * React keys of the rows, so they must differ from each other.
 */
const SAMPLE_SPREAD = [1, 0.95, 1.05];

function SampleCycles({ stepNames, stepTimes }: Pick<CycleResultsProps, 'stepNames' | 'stepTimes'>) {
  const { t } = useDomainTranslation('calculator');
  // A name of up to 7 characters counts as fitting. Where the short form is empty, the header
  // falls back to S1, S2 and so on, while the title keeps the full name.
  const shortNames = shortenApart(stepNames, ({ length }) => length <= 7);
  // Rounds only for display. The total is taken from the unrounded times, so it can differ from
  // the sum of the cells: two steps of 8 s times 1.05 read 8s and 8s, but their total reads 17s.
  const seconds = (time: number) => `${formatNumber(time, 0)}s`;
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls the wide table
    <section ref={softEdge} className="scroll-x" aria-label={t('calc.cycleResults.title')} tabIndex={0}>
      <table className="w-full text-right text-sm text-soft italic tabular-nums">
        <thead>
          <tr>
            <th scope="col" className="p-2 text-left font-medium">
              {t('calc.cycleResults.cycle')}
            </th>
            {stepNames.map((name, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a column is a step's place
              <th key={index} scope="col" title={name} className="p-2 font-medium whitespace-nowrap">
                {shortNames[index] || `S${index + 1}`}
              </th>
            ))}
            <th scope="col" className="p-2 font-medium">
              {t('calc.cycleResults.total')}
            </th>
          </tr>
        </thead>
        <tbody>
          {SAMPLE_SPREAD.map((factor, cycle) => (
            <tr key={factor} className="border-t border-line">
              <th scope="row" className="p-2 text-left font-medium">
                {cycle + 1}
              </th>
              {stepTimes.map((time, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a cell is a step's place
                <td key={index} className="p-2">
                  {seconds(time * factor)}
                </td>
              ))}
              <td className="p-2">{seconds(sum(stepTimes) * factor)}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  );
}
