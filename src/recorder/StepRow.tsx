import { IconGripVertical, IconX } from '@tabler/icons-react';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { IconButton } from '../ui/IconButton';
import { onFirstTap } from '../ui/onFirstTap';
import { useRowBeneathRecorder } from './inSight';
import { StepNameField } from './StepNameField';
import { StepTime } from './StepTime';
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
  // In a field the mouse selects text; a draggable row would be dragged instead.
  const [typing, setTyping] = useState(false);
  const row = useRef<HTMLDivElement>(null);
  useRowBeneathRecorder(row, props.isCurrent === true);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a row is only a place to drag from and to drop on
    <div
      ref={row}
      className={`flex min-w-0 flex-1 items-center gap-1 rounded-control border-2 ${rowLook(props)}`}
      draggable={canReorder && !typing}
      onDragStart={canReorder ? props.onDragStart : undefined}
      onDragOver={canReorder ? props.onDragOver : undefined}
      onDrop={canReorder ? props.onDrop : undefined}
      onDragEnd={props.onDragEnd}
      onFocus={({ target }) => setTyping(target instanceof HTMLInputElement)}
      onBlur={() => setTyping(false)}
    >
      <span
        aria-hidden
        className={`flex min-h-11 w-7 flex-none items-center justify-center text-soft ${canReorder ? 'cursor-grab opacity-60 hover:opacity-100' : 'invisible max-sm:hidden'}`}
        onClick={props.onHandlePress}
      >
        <IconGripVertical size={18} />
      </span>
      <span
        data-nr={position}
        className="w-7 flex-none text-right text-sm text-soft tabular-nums before:content-[attr(data-nr)]"
      />
      <StepNameField
        name={step.name}
        position={position}
        placeholder={t('stepRow.placeholder', { nr: position })}
        onChange={props.onNameChange}
      />
      {props.children}
      <StepTime lap={step.measurements[currentCycle]} elapsedMs={isMeasuring ? measureElapsedMs : undefined} />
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
