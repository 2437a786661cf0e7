/*
 * Compares the average times of the steps and marks the one that takes longest according to
 * `findBottleneck`. The steps are first reduced to timed rows, from which the bottleneck, the bars
 * and the total are all taken. Its average is the scale of the drawing, so nothing can be drawn
 * before it is found. The toggle swaps the bars for a chart, while the figures and the legend
 * below stay in both views.
 */
import { IconCircleFilled } from '@tabler/icons-react';
import { memo } from 'react';
import { ChartLegend } from '../charts/ChartLegend';
import type { Step } from '../db/types';
import { sum } from '../figures/steps';
import { useDomainTranslation } from '../i18n/domain';
import { formatSeconds, labelled } from '../i18n/format';
import { FigureLine } from './FigureLine';
import { SectionChart, useSectionView } from './SectionChart';
import { findBottleneck, timedSteps } from './sectionFigures';

/**
 * Skips rendering as long as `steps` is the same array, so callers should keep its identity, as
 * the page does with useMemo.
 */
export const BottleneckSection = memo(function BottleneckSection({ steps }: { steps: Step[] }) {
  const { t } = useDomainTranslation(['session', 'recording']);
  const { showsChart, toggle } = useSectionView('bottleneck');
  const timed = timedSteps(steps);
  const bottleneck = findBottleneck(timed);
  // Without a bottleneck there is no scale to divide by. The hooks stand above this return because
  // React needs them in the same order on each render.
  if (!bottleneck) return <p className="text-sm text-soft">{t('bottleneck.noData')}</p>;
  // Share of the bottleneck's average: if that is 8000 ms, an average of 6000 ms fills 75% and a
  // minimum of 4000 ms puts the dashed line at 50%.
  const position = (ms: number) => `${(ms / bottleneck.avgMs) * 100}%`;
  return (
    <div>
      {toggle}
      {showsChart ? (
        <SectionChart chartType="bar" steps={steps} />
      ) : (
        <ol className="flex flex-col gap-3">
          {timed.map((row) => {
            // 0 when the fastest and slowest times are equal, as with a single measurement. The
            // dashed line and the row of extremes are then left out.
            const spread = row.maxMs - row.minMs;
            // Compared by identity, so of two steps with equal averages just one is marked. It
            // needs `findBottleneck` to hand back a row of `timed` itself, not a copy.
            const slowest = row === bottleneck;
            return (
              <li key={row.step.id} className="unseen-skipped [contain-intrinsic-size:auto_3.75rem]">
                <p className={`flex items-center justify-between gap-3 text-sm ${slowest ? 'font-semibold text-bad' : ''}`}>
                  <span className="flex min-w-0 items-center gap-2">
                    {slowest && <IconCircleFilled size={10} aria-hidden className="flex-none" />}
                    <span className="min-w-0 break-words">{row.step.name}</span>
                  </span>
                  <span className="flex-none tabular-nums">{formatSeconds(row.avgMs)}</span>
                </p>
                <div className="relative mt-1 h-4 overflow-hidden rounded bg-raised">
                  <div className={`h-full ${slowest ? 'bg-bad' : 'bg-primary'}`} style={{ width: position(row.avgMs) }} />
                  {spread > 0 && (
                    <div
                      title={labelled(t('recording:summary.min'), formatSeconds(row.minMs))}
                      className="absolute inset-y-0 border-l-2 border-dashed border-ink"
                      style={{ left: position(row.minMs) }}
                    />
                  )}
                </div>
                {spread > 0 && (
                  <p className="mt-1 flex flex-wrap gap-x-4 text-xs text-soft tabular-nums">
                    <span>{labelled(t('recording:summary.min'), formatSeconds(row.minMs))}</span>
                    <span>{labelled(t('recording:summary.max'), formatSeconds(row.maxMs))}</span>
                    <span>{labelled(t('bottleneck.spread'), formatSeconds(spread))}</span>
                  </p>
                )}
              </li>
            );
          })}
        </ol>
      )}
      <dl className="mt-4 text-sm">
        <FigureLine label={t('bottleneck.bottleneck')} className="text-bad">
          {bottleneck.step.name}
        </FigureLine>
        <FigureLine label={t('bottleneck.totalCycleTime')}>{formatSeconds(sum(timed.map(({ avgMs }) => avgMs)))}</FigureLine>
      </dl>
      <ChartLegend
        ruled
        entries={[
          { color: 'var(--bad)', label: t('bottleneck.bottleneck') },
          { color: 'var(--primary)', label: t('bottleneck.normal') },
        ]}
      />
    </div>
  );
});
