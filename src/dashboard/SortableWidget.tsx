import { useSortable } from '@dnd-kit/sortable';
import { CSS } from '@dnd-kit/utilities';
import { IconGripVertical, IconX } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { IconButton } from '../ui/IconButton';

interface SortableWidgetProps {
  id: string;
  editMode: boolean;
  onRemove?: () => void;
  className?: string;
  children: ReactNode;
}

export function SortableWidget({ id, editMode, onRemove, className = '', children }: SortableWidgetProps) {
  const { t } = useDomainTranslation('session');
  const { attributes, listeners, setNodeRef, setActivatorNodeRef, transform, transition, isDragging, isOver } = useSortable({
    id,
    disabled: !editMode,
  });
  return (
    <div
      ref={setNodeRef}
      className={`flex min-w-0 flex-col ${editMode ? 'rounded-card bg-raised/50 px-2 pb-2' : ''} ${className} ${isDragging ? 'z-10 opacity-50' : isOver ? 'ring-2 ring-primary' : ''}`}
      style={{ transform: CSS.Translate.toString(transform), transition }}
    >
      {editMode && (
        <div className="flex justify-end">
          {onRemove && (
            <IconButton icon={IconX} label={t('dashboard.removeWidgetAria')} className="btn-remove" onClick={onRemove} />
          )}
          <IconButton
            ref={setActivatorNodeRef}
            icon={IconGripVertical}
            label={t('dashboard.moveWidgetAria')}
            className="btn-plain cursor-grab touch-none"
            {...attributes}
            // The library's own word for it is English.
            aria-roledescription={undefined}
            {...listeners}
          />
        </div>
      )}
      <div className="min-w-0 flex-1">{children}</div>
    </div>
  );
}
