import { useTranslation } from 'react-i18next';
import type { FlowBlock } from '../db/types';
import { formatPercent } from '../i18n/format';
import { FLOW_BLOCK_COLORS } from './blockTypes';
import { formatDurationLong } from './durations';
import { timelineOf } from './timeline';

export function WorkflowTimeline({ blocks }: { blocks: FlowBlock[] }) {
  const { t } = useTranslation('workflow');
  if (blocks.length === 0) return null;
  const { rows, processingSec, waitingSec, leadSec, valueRatioPct } = timelineOf(blocks);

  return (
    <section aria-label={t('timeline.title')} className="flex flex-col gap-4">
      <h4 className="font-semibold">{t('timeline.title')}</h4>
      <ol className="flex flex-col gap-1.5">
        {rows.map(({ block, seconds, widthPct }) => {
          const color = FLOW_BLOCK_COLORS[block.type];
          return (
            <li key={block.id} className="flex items-center gap-3 text-sm">
              <span className="w-30 shrink-0 hyphens-auto break-words text-right text-soft text-xs @lg:w-44 @lg:text-sm">
                {block.name}
              </span>
              <span className="min-w-0 flex-1">
                <span
                  className="flex h-7 items-center whitespace-nowrap rounded-r-sm border-l-3 px-2 text-xs tabular-nums"
                  style={{ width: `${widthPct}%`, borderColor: color, background: `${color}80` }}
                >
                  {seconds > 0 && formatDurationLong(seconds)}
                </span>
              </span>
            </li>
          );
        })}
      </ol>
      <dl className="pairs gap-4 border-line border-t pt-4 @lg:grid @lg:grid-cols-4">
        <Figure label={t('timeline.processingTime')} value={formatDurationLong(processingSec)} className="text-good" />
        <Figure label={t('timeline.waitTime')} value={formatDurationLong(waitingSec)} className="text-bad" />
        <Figure label={t('timeline.leadTime')} value={formatDurationLong(leadSec)} />
        <Figure label={t('timeline.valueRatio')} value={formatPercent(valueRatioPct, 1)} />
      </dl>
    </section>
  );
}

function Figure({ label, value, className = '' }: { label: string; value: string; className?: string }) {
  return (
    <div>
      <dt className="text-soft text-xs">{label}</dt>
      <dd className={`font-semibold text-xl tabular-nums ${className}`}>{value}</dd>
    </div>
  );
}
