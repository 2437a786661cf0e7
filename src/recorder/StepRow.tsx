/*
 * Draws one row of a list of steps, with its grip, number, name, time and delete button. What it
 * shows and reports goes through props. Its only state is whether a textarea inside it has the
 * focus, which turns dragging off until the focus leaves. The lap comes from the step itself, by
 * the current cycle, while a running time replaces it during measuring. A locked row loses its
 * delete button, and its time too while there is no lap.
 */
import { IconGripVertical, IconX } from '@tabler/icons-react';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { labelled } from '../i18n/format';
import { IconButton } from '../ui/IconButton';
import { onFirstTap } from '../ui/onFirstTap';
import { useRowBeneathRecorder } from './inSight';
import { StepNameField } from './StepNameField';
import { StepTime } from './StepTime';
import { displayStepName, forStep } from './stepNames';
import type { StepRowProps } from './types';

function rowLook({ isMeasuring, isDragOver, canReorder, isCurrent }: StepRowProps): string {
  // Asked first, so a row that can take the drop shows the dashed border even while it is being
  // timed.
  if (isDragOver && canReorder) return 'border-dashed border-primary';
  if (isMeasuring) return 'border-transparent bg-bad/10';
  return `border-transparent ${isCurrent ? 'bg-raised font-bold' : ''}`;
}

/** One step that can be named, deleted and, while it holds no laps, dragged to another place. */
export function StepRow(props: StepRowProps) {
  const { step, position, currentCycle, canReorder = false, isMeasuring, measureElapsedMs, locked } = props;
  const { t } = useTranslation('recording');
  // Undefined until this cycle has a lap for the step; StepTime then draws '--' unless a time is
  // running.
  const lap = step.measurements[currentCycle];
  // In a field the mouse selects text; a draggable row would be dragged instead.
  const [typing, setTyping] = useState(false);
  const row = useRef<HTMLDivElement>(null);
  // A missing isCurrent counts as false, and the hook then neither scrolls nor listens for turns
  // of the phone.
  useRowBeneathRecorder(row, props.isCurrent === true);
  const handle = useRef<HTMLSpanElement>(null);
  // Also names the step in the grip's label when displayStepName returns an empty string.
  const placeholder = t('stepRow.placeholder', { nr: position });
  // Whoever moves a step by keyboard goes with it.
  useEffect(() => {
    // One move changes the position of other rows as well; the focus check lets only the row whose
    // grip is held scroll. Without a grip the ref is null, hence the optional call.
    if (position && handle.current === document.activeElement) handle.current?.scrollIntoView({ block: 'nearest' });
  }, [position]);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a row is only a place to drag from and to drop on
    <div
      ref={row}
      className={`flex min-w-0 flex-1 items-center gap-1 rounded-control border-2 ${locked ? 'pr-2' : ''} ${rowLook(props)}`}
      draggable={canReorder && !typing}
      onDragStart={canReorder ? props.onDragStart : undefined}
      onDragOver={canReorder ? props.onDragOver : undefined}
      onDrop={canReorder ? props.onDrop : undefined}
      onDragEnd={props.onDragEnd}
      onFocus={({ target }) => setTyping(target instanceof HTMLTextAreaElement)}
      onBlur={() => setTyping(false)}
    >
      {canReorder ? (
        <span
          ref={handle}
          className="flex min-h-11 w-7 flex-none cursor-grab items-center justify-center rounded-control text-soft opacity-60 hover:opacity-100 focus-visible:opacity-100"
          aria-keyshortcuts="ArrowUp ArrowDown"
          {...props.handle}
        >
          <IconGripVertical
            size={18}
            role="img"
            aria-label={labelled(t('times.editOrder'), displayStepName(step.name, t) || placeholder)}
          />
        </span>
      ) : (
        <span className="w-7 flex-none max-sm:hidden" />
      )}
      <span
        data-nr={position}
        className="min-w-5 flex-none text-right text-sm text-soft tabular-nums before:content-[attr(data-nr)]"
      />
      <StepNameField name={step.name} position={position} placeholder={placeholder} onChange={props.onNameChange} />
      {props.children}
      {(lap || !locked) && <StepTime lap={lap} elapsedMs={isMeasuring ? measureElapsedMs : undefined} />}
      {!locked && (
        <IconButton
          icon={IconX}
          className="btn-remove -ml-1"
          label={forStep(t('stepRow.deleteAria', { nr: position }), step.name)}
          // A double tap would also delete the step that moves up.
          onClick={onFirstTap(props.onDelete)}
        />
      )}
    </div>
  );
}
