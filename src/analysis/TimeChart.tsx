import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { ChartLegend } from '../charts/ChartLegend';
import type { Step } from '../db/types';
import { formatSeconds, labelled } from '../i18n/format';
import { timeBars } from './sectionFigures';

type TimeBar = ReturnType<typeof timeBars>[number];

/** One bar per step: its mean, with the fastest and the slowest time marked. */
export const TimeChart = memo(function TimeChart({ steps }: { steps: Step[] }) {
  const { t } = useTranslation('recording');
  const bars = timeBars(steps);
  if (bars.length === 0) return <p className="text-sm text-soft">{t('timeChart.noMeasurements')}</p>;
  // The same room in every row, so that the bars stay comparable.
  const longestOverflow = Math.max(0, ...bars.map(({ overflows, maxMs }) => (overflows ? formatSeconds(maxMs).length : 0)));
  const rangeOf = ({ minMs, maxMs }: TimeBar) => ({
    min: labelled(t('summary.min'), formatSeconds(minMs)),
    max: labelled(t('summary.max'), formatSeconds(maxMs)),
  });
  const describe = (bar: TimeBar) => `${bar.step.name} ø ${formatSeconds(bar.avgMs)}, ${Object.values(rangeOf(bar)).join(', ')}`;
  return (
    <div>
      <div
        role="img"
        aria-label={labelled(t('timeChart.chartAria'), bars.map(describe).join('; '))}
        className="flex flex-col gap-3"
      >
        {bars.map((bar) => {
          const { min, max } = rangeOf(bar);
          return (
            <div key={bar.step.id} className="unseen-skipped [contain-intrinsic-size:auto_2.75rem]">
              <p className="flex justify-between gap-3 text-sm">
                <span className="min-w-0 break-words">
                  {bar.step.nr}. {bar.step.name}
                </span>
                <span className="flex-none font-semibold tabular-nums">ø {formatSeconds(bar.avgMs)}</span>
              </p>
              <div className="mt-1 flex items-center gap-2">
                <div className="relative h-5 flex-1 overflow-hidden rounded bg-raised">
                  <div
                    title={`${min} — ${max}`}
                    className="absolute inset-y-0 bg-primary/25"
                    style={{ left: `${bar.minPct}%`, width: `${bar.maxPct - bar.minPct}%` }}
                  />
                  <div className="absolute inset-y-0.5 left-0 rounded-r bg-fill-primary" style={{ width: `${bar.avgPct}%` }} />
                  {bar.avgPct > 20 && (
                    // What doesn't fit beside the line of the fastest time drops out of sight.
                    <span
                      className="absolute flex h-full flex-wrap overflow-hidden whitespace-nowrap px-1 text-white text-xs leading-5 font-semibold tabular-nums before:h-full"
                      style={
                        bar.minPct > bar.avgPct / 2
                          ? { width: `${bar.minPct}%` }
                          : { left: `${bar.minPct}%`, width: `${bar.avgPct - bar.minPct}%` }
                      }
                    >
                      {formatSeconds(bar.avgMs)}
                    </span>
                  )}
                  <div
                    title={min}
                    className="absolute inset-y-0 w-0.5 bg-good"
                    style={{ left: `${Math.min(bar.minPct, 99.5)}%` }}
                  />
                  {!bar.overflows && (
                    <div
                      title={max}
                      className="absolute inset-y-0 w-0.5 bg-warn"
                      style={{ left: `${Math.min(bar.maxPct, 99.5)}%` }}
                    />
                  )}
                </div>
                {longestOverflow > 0 && (
                  <span
                    title={bar.overflows ? max : undefined}
                    className="flex-none whitespace-nowrap text-xs text-warn tabular-nums"
                    style={{ width: `${longestOverflow + 2}ch` }}
                  >
                    {bar.overflows && `▸ ${formatSeconds(bar.maxMs)}`}
                  </span>
                )}
              </div>
            </div>
          );
        })}
      </div>
      <ChartLegend
        ruled
        entries={[
          { color: '#1d4ed8', label: t('timeChart.average') },
          { color: 'var(--good)', label: t('summary.min'), line: true },
          { color: 'var(--warn)', label: t('summary.max'), line: true },
          { color: 'color-mix(in srgb, var(--primary) 25%, transparent)', label: t('timeChart.spread') },
        ]}
      />
    </div>
  );
});
