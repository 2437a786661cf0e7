import { IconLink, IconPencil, IconTrash } from '@tabler/icons-react';
import type { TFunction } from 'i18next';
import { useTranslation } from 'react-i18next';
import type { FlowBlock, Session } from '../db/types';
import { formatEuro, formatPercent, formatRounded, labelled } from '../i18n/format';
import { IconButton } from '../ui/IconButton';
import { getMudaTypeLabels, MUDA_COLORS } from '../ui/wasteTypes';
import { FLOW_BLOCK_COLORS, FLOW_BLOCK_ICONS } from './blockTypes';
import { formatDurationHm } from './durations';
import { useSessionCycleTimeSec } from './live';

interface FlowBlockCardProps {
  block: FlowBlock;
  linkedSession?: Session;
  onEdit: () => void;
  onDelete: () => void;
}

export function FlowBlockCard({ block, linkedSession, onEdit, onDelete }: FlowBlockCardProps) {
  const { t } = useTranslation(['workflow', 'common']);
  const mudaLabels = getMudaTypeLabels(useTranslation('recording').t);
  const actualSec = useSessionCycleTimeSec(block.linkedSessionId);
  const Glyph = FLOW_BLOCK_ICONS[block.type];
  const color = FLOW_BLOCK_COLORS[block.type];

  return (
    <div className="card reveal-host relative border-t-3 p-2" style={{ borderTopColor: color }}>
      <div className="flex gap-2 pointer-coarse:flex-col">
        <Glyph size={20} color={color} className="shrink-0 pointer-coarse:mb-2" aria-hidden />
        <div className="min-w-0">
          <p className="truncate text-sm font-semibold" title={block.name}>
            {block.name}
          </p>
          <p className="line-clamp-2 text-sm leading-4 break-words text-soft [font-variant-caps:all-small-caps] [&:lang(vi,th,hi,ja,ko,zh)]:[font-variant-caps:normal]">
            {(block.type === 'custom' && block.customTypeName) || t(`blockTypes.${block.type}`)}
          </p>
        </div>
      </div>
      <dl className="mt-0.5 text-xs tabular-nums">
        {figures(block, t).map(([label, value]) => (
          <Figure key={label} label={label} value={value} />
        ))}
        {actualSec !== null && <Figure label={t('block.actualTime')} value={formatDurationHm(actualSec)} className="text-good" />}
        {block.costEur !== undefined && (
          <Figure label={t('block.cost')} value={formatEuro(block.costEur, Number.isInteger(block.costEur) ? 0 : 2)} />
        )}
      </dl>
      {(block.mudaTypes.length > 0 || linkedSession) && (
        <div className="mt-1 flex items-center gap-1">
          {block.mudaTypes.map((type) => (
            <span
              key={type}
              role="img"
              aria-label={mudaLabels[type]}
              title={mudaLabels[type]}
              className="size-2.5 rounded-full"
              style={{ background: MUDA_COLORS[type] }}
            />
          ))}
          {linkedSession && (
            <span role="img" aria-label={linkedSession.prozess} title={linkedSession.prozess}>
              <IconLink size={14} className="text-soft" aria-hidden />
            </span>
          )}
        </div>
      )}
      <div className="reveal absolute top-0 right-0 flex rounded-card bg-card">
        <IconButton icon={IconPencil} size={18} label={labelled(t('common:actions.edit'), block.name)} onClick={onEdit} />
        <IconButton
          icon={IconTrash}
          size={18}
          label={labelled(t('common:actions.delete'), block.name)}
          className="btn-remove"
          onClick={onDelete}
        />
      </div>
    </div>
  );
}

/** The figures that stand before the measured time. */
function figures(block: FlowBlock, t: TFunction): [label: string, value: string][] {
  const all: [string, number | undefined, (value: number) => string][] = [
    ['C/T', block.cycleTimeSec, formatDurationHm],
    ['C/O', block.changeoverTimeSec, formatDurationHm],
    [t('block.availability'), block.availabilityPct, (percent) => formatPercent(percent, Number.isInteger(percent) ? 0 : 1)],
    [t('block.operators'), block.operators, (count) => formatRounded(count, 2)],
  ];
  return all.flatMap(([label, value, format]) => (value === undefined ? [] : [[label, format(value)]]));
}

function Figure({ label, value, className = '' }: { label: string; value: string; className?: string }) {
  return (
    <div className={className}>
      <dt className={`inline ${className || 'text-soft'}`}>{labelled(label)}</dt>
      <dd className="inline font-medium">{value}</dd>
    </div>
  );
}
