/*
 * Wraps one dashboard widget in a box that can be dragged and removed. The box joins the
 * surrounding dnd-kit sort under its id, follows the transform it gets from there, and is ringed
 * while another widget is held over it. What a drop or a removal does to the layout is decided
 * outside, by the drag context and by onRemove.
 */
import { useSortable } from '@dnd-kit/sortable';
import { CSS } from '@dnd-kit/utilities';
import { IconGripVertical, IconX } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { labelled } from '../i18n/format';
import { IconButton } from '../ui/IconButton';

interface SortableWidgetProps {
  id: string;
  /**
   * Goes into the labels of both buttons, so that a screen reader can tell the widgets apart.
   */
  name: string;
  onRemove: () => void;
  className: string;
  children: ReactNode;
}

export function SortableWidget({ id, name, onRemove, className, children }: SortableWidgetProps) {
  const { t } = useDomainTranslation('session');
  // The whole box is measured and moved, but the listeners sit on the grip alone, so a press
  // inside the children starts no drag.
  const { attributes, listeners, setNodeRef, setActivatorNodeRef, transform, transition, isDragging, isOver } = useSortable({
    id,
  });
  return (
    <div
      ref={setNodeRef}
      className={`rounded-card bg-raised/50 px-2 pb-2 ${className} ${isDragging ? 'z-10 opacity-50' : isOver ? 'ring-2 ring-primary' : ''}`}
      style={{ transform: CSS.Translate.toString(transform), transition }}
    >
      <div className="flex justify-end">
        <IconButton
          icon={IconX}
          label={labelled(t('dashboard.removeWidgetAria'), name)}
          className="btn-remove"
          onClick={onRemove}
        />
        <IconButton
          ref={setActivatorNodeRef}
          icon={IconGripVertical}
          label={labelled(t('dashboard.moveWidgetAria'), name)}
          className="btn-plain cursor-grab touch-none"
          {...attributes}
          // The library's own word for it is English.
          aria-roledescription={undefined}
          {...listeners}
        />
      </div>
      <div className="min-w-0 flex-1">{children}</div>
    </div>
  );
}
