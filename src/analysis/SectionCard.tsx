import { IconArrowDown, IconArrowUp, IconChevronRight, IconColumns, IconEyeOff, IconGripVertical } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { labelled } from '../i18n/format';
import { IconButton } from '../ui/IconButton';
import { Reopenable } from '../ui/Reopenable';
import type { DragHandlers } from '../ui/useReorder';

interface SectionCardProps {
  label: string;
  isHalf: boolean;
  isCollapsed: boolean;
  onToggleCollapsed: () => void;
  /** What customise mode offers; absent outside it. */
  customise?: {
    onToggleWidth: () => void;
    onHide: () => void;
    onMoveUp?: () => void;
    onMoveDown?: () => void;
    isDragged: boolean;
    isTarget: boolean;
    dragging: DragHandlers;
  };
  children: ReactNode;
}

export function SectionCard({ label, isHalf, isCollapsed, onToggleCollapsed, customise, children }: SectionCardProps) {
  const { t } = useTranslation('session');
  const ring = customise && (customise.isTarget ? 'ring-2 ring-primary' : 'ring-1 ring-line');
  return (
    <section
      aria-label={label}
      draggable={customise !== undefined}
      {...customise?.dragging}
      className={`card min-w-0 ${isHalf ? '' : 'md:col-span-2'} ${ring ?? ''} ${customise ? 'cursor-grab' : ''} ${customise?.isDragged ? 'opacity-50' : ''}`}
    >
      {customise ? (
        <header className="flex flex-wrap items-center justify-end pl-3">
          <span className="flex w-min max-w-full flex-auto items-center gap-1 py-2">
            <IconGripVertical size={18} aria-hidden className="flex-none text-soft" />
            <h2 className="min-w-0 font-semibold break-words">{label}</h2>
          </span>
          <span className="flex">
            {customise.onMoveUp && (
              <IconButton
                icon={IconArrowUp}
                label={labelled(`${t('dashboard.moveWidgetAria')} ↑`, label)}
                onClick={customise.onMoveUp}
              />
            )}
            {customise.onMoveDown && (
              <IconButton
                icon={IconArrowDown}
                label={labelled(`${t('dashboard.moveWidgetAria')} ↓`, label)}
                onClick={customise.onMoveDown}
              />
            )}
            <IconButton
              icon={IconColumns}
              label={labelled(t(isHalf ? 'analysis.fullWidth' : 'analysis.halfWidth'), label)}
              className="btn-plain max-md:hidden"
              onClick={customise.onToggleWidth}
            />
            <IconButton icon={IconEyeOff} label={labelled(t('analysis.hideSection'), label)} onClick={customise.onHide} />
          </span>
        </header>
      ) : (
        <h2>
          <button
            type="button"
            aria-expanded={!isCollapsed}
            className="flex min-h-12 w-full items-center gap-2 rounded-card px-4 text-left font-semibold hover:bg-raised"
            onClick={onToggleCollapsed}
          >
            <IconChevronRight
              size={18}
              aria-hidden
              className={`flex-none text-soft transition-transform ${isCollapsed ? '' : 'rotate-90'}`}
            />
            <span className="min-w-0 break-words">{label}</span>
          </button>
        </h2>
      )}
      <Reopenable open={!isCollapsed}>
        <div className="px-4 pt-1 pb-4">{children}</div>
      </Reopenable>
    </section>
  );
}
