import { IconGripVertical, IconX } from '@tabler/icons-react';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { formatSeconds } from '../lib/format';
import { IconButton } from '../ui/IconButton';
import { onFirstTap } from '../ui/onFirstTap';
import { useDraft } from '../ui/useDraft';
import { useRowBeneathRecorder } from './inSight';
import { nameField } from './nameField';
import { displayStepName } from './stepNames';
import type { StepRowProps } from './types';

function rowLook({ isMeasuring, isDragOver, isCurrent }: StepRowProps): string {
  if (isDragOver) return 'border-dashed border-primary';
  if (isMeasuring) return 'border-transparent bg-bad/10';
  return `border-transparent ${isCurrent ? 'bg-raised font-bold' : ''}`;
}

/** One step that can be named, deleted and, while it holds no laps, dragged to another place. */
export function StepRow(props: StepRowProps) {
  const { step, position, currentCycle, canReorder = false, isMeasuring, measureElapsedMs, locked } = props;
  const { t } = useTranslation('recording');
  const name = { ...nameField, ...useDraft(displayStepName(step.name, t), props.onNameChange) };
  // In a field the mouse selects text; a draggable row would be dragged instead.
  const [typing, setTyping] = useState(false);
  const lap = step.measurements[currentCycle];
  const row = useRef<HTMLDivElement>(null);
  useRowBeneathRecorder(row, props.isCurrent === true);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a row is only a place to drag from and to drop on
    <div
      ref={row}
      className={`flex min-w-0 flex-1 items-center gap-1 rounded-control border-2 ${rowLook(props)}`}
      draggable={canReorder && !typing}
      onDragStart={(event) => {
        // Some browsers drag nothing that carries no data.
        event.dataTransfer.setData('text/plain', step.name);
        props.onDragStart?.();
      }}
      onDragOver={canReorder ? props.onDragOver : undefined}
      onDrop={(event) => {
        event.preventDefault();
        if (canReorder) props.onDrop?.();
      }}
      onDragEnd={props.onDragEnd}
    >
      <span
        aria-hidden
        className={`flex min-h-11 w-7 flex-none items-center justify-center text-soft ${canReorder ? 'cursor-grab opacity-60 hover:opacity-100' : 'invisible max-[20rem]:hidden'}`}
        onClick={props.onHandlePress}
      >
        <IconGripVertical size={18} />
      </span>
      <span
        data-nr={position}
        className="w-7 flex-none text-right text-sm text-soft tabular-nums before:content-[attr(data-nr)]"
      />
      <input
        className="min-h-11 min-w-0 flex-1 rounded-control bg-transparent px-2 text-base text-ellipsis placeholder:text-soft"
        aria-label={t('stepRow.nameAria', { nr: position })}
        placeholder={t('stepRow.placeholder', { nr: position })}
        autoComplete="off"
        maxLength={100}
        {...name}
        onFocus={(event) => {
          setTyping(true);
          name.onFocus(event);
        }}
        onBlur={() => {
          setTyping(false);
          name.onBlur();
        }}
      />
      {props.children}
      {isMeasuring && measureElapsedMs !== undefined ? (
        <span className="animate-pulse font-bold text-bad tabular-nums">{formatSeconds(measureElapsedMs)}</span>
      ) : (
        <span className={`tabular-nums ${lap ? 'font-bold text-good' : 'text-soft'}`}>
          {lap ? formatSeconds(lap.deltaMs) : '--'}
        </span>
      )}
      <IconButton
        icon={IconX}
        className="btn-remove"
        label={t('stepRow.deleteAria', { nr: position })}
        disabled={locked}
        // A double tap would also delete the step that moves up.
        onClick={onFirstTap(props.onDelete)}
      />
    </div>
  );
}
