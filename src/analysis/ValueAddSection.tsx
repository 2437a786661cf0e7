import { memo } from 'react';
import { updateStep } from '../db/steps';
import type { Step, ValueCategory } from '../db/types';
import { VALUE_CATEGORIES } from '../db/types';
import { averageDeltaMs } from '../figures/steps';
import { readsLikeFive } from '../i18n/countedSteps';
import { useDomainTranslation } from '../i18n/domain';
import { formatPercent, formatSeconds, labelled } from '../i18n/format';
import { textOn } from '../lib/color';
import { useFailureToast } from '../ui/useFailureToast';
import { MarkButton } from './MarkButton';
import { SectionChart, useSectionView } from './SectionChart';
import { tallyValue } from './sectionFigures';

const CLASSES: Record<ValueCategory, { labelKey: string; color: string }> = {
  value: { labelKey: 'value.valueAdding', color: '#22c55e' },
  necessary: { labelKey: 'value.necessary', color: '#eab308' },
  waste: { labelKey: 'value.waste', color: '#ef4444' },
};
const UNCLASSIFIED_COLOR = '#64748b';

export const ValueAddSection = memo(function ValueAddSection({ steps }: { steps: Step[] }) {
  const { t } = useDomainTranslation('session');
  const { showsChart, toggle } = useSectionView('value');
  const report = useFailureToast();
  const classify = async (step: Step, category: ValueCategory) => {
    const saved = await updateStep(step.id, { valueCategory: step.valueCategory === category ? undefined : category });
    if (!saved) report();
  };
  if (steps.length === 0) return <p className="text-sm text-soft">{t('value.noSteps')}</p>;
  const tally = tallyValue(steps);

  return (
    <div>
      <ol className="flex flex-col gap-2">
        {steps.map((step) => {
          const avgMs = averageDeltaMs(step.measurements);
          return (
            <li
              key={step.id}
              className="unseen-skipped rounded-control border border-line p-3 [contain-intrinsic-size:auto_4.75rem]"
            >
              <p className="mb-2 flex justify-between gap-3 text-sm">
                <span className="min-w-0 break-words">
                  {step.nr}. {step.name}
                </span>
                {avgMs > 0 && <span className="flex-none text-soft tabular-nums">{formatSeconds(avgMs)}</span>}
              </p>
              <div className="fit-columns max-w-lg">
                {VALUE_CATEGORIES.map((category) => {
                  const label = t(CLASSES[category].labelKey);
                  const chosen = step.valueCategory === category;
                  return (
                    <MarkButton
                      key={category}
                      marked={chosen}
                      color={CLASSES[category].color}
                      className="rounded-none hyphens-auto not-first:-ml-px first:rounded-l-control last:rounded-r-control max-sm:flex-col max-sm:gap-1 max-sm:px-0.5 max-sm:text-xs"
                      aria-label={t(chosen ? 'value.removeFor' : 'value.markFor', { label, nr: step.nr })}
                      onClick={() => classify(step, category)}
                    >
                      {label}
                    </MarkButton>
                  );
                })}
              </div>
            </li>
          );
        })}
      </ol>
      {tally.classifiedCount > 0 && (
        <div className="mt-6">
          {toggle}
          {!showsChart && <ValueSummary tally={tally} />}
          <p className="mt-4 text-sm text-soft italic">{t('value.smedHint')}</p>
          {showsChart && <SectionChart chartType="donut" steps={steps} />}
        </div>
      )}
    </div>
  );
});

function ValueSummary({ tally }: { tally: ReturnType<typeof tallyValue> }) {
  const { t } = useDomainTranslation('session');
  return (
    <div>
      <h3 className="mb-2 font-semibold">{t('value.summary')}</h3>
      <div className="flex h-7 break-inside-avoid overflow-hidden rounded bg-raised text-xs font-semibold">
        {tally.groups.map(({ category, sharePct }) => {
          if (sharePct === 0) return null;
          const color = category ? CLASSES[category].color : UNCLASSIFIED_COLOR;
          const share = formatPercent(sharePct);
          return (
            <div
              key={category ?? 'none'}
              title={category ? labelled(t(CLASSES[category].labelKey), share) : share}
              className="flex items-center justify-center tabular-nums"
              style={{ width: `${sharePct}%`, background: color, color: textOn(color) }}
            >
              {sharePct > 12 && (category ? share : '?')}
            </div>
          );
        })}
      </div>
      <ul className="mt-3 flex flex-col gap-1 text-sm">
        {tally.groups.map(
          ({ category, count, timeMs }) =>
            category && (
              <li key={category} className="flex items-center gap-2">
                <span aria-hidden="true" className="size-3 rounded-sm" style={{ background: CLASSES[category].color }} />
                {labelled(t(CLASSES[category].labelKey), readsLikeFive(count) ? t('value.steps', { count }) : String(count))}
                {timeMs > 0 && <span className="text-soft tabular-nums">({formatSeconds(timeMs)})</span>}
              </li>
            ),
        )}
      </ul>
      {tally.valueRatio > 0 && (
        <p className="mt-3 flex justify-between border-t border-line pt-3 text-sm">
          {t('value.valueRatio')}
          <strong className={`tabular-nums ${tally.valueRatio > 0.5 ? 'text-good' : 'text-warn'}`}>
            {formatPercent(tally.valueRatio * 100)}
          </strong>
        </p>
      )}
    </div>
  );
}
