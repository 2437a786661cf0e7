import type { Active, DndContextProps, Over } from '@dnd-kit/core';
import type { TFunction } from 'i18next';
import { labelled } from '../i18n/format';

/** What a screen reader says while a widget is moved: its name, and its place among all of them. */
export function dragTexts(nameOf: (id: string) => string, t: TFunction): DndContextProps['accessibility'] {
  const name = ({ id }: Active) => nameOf(String(id));
  const placed = ({ active, over }: { active: Active; over: Over | null }) => {
    const { index, items } = over?.data.current?.sortable ?? {};
    return items ? labelled(name(active), `${index + 1} / ${items.length}`) : name(active);
  };
  return {
    screenReaderInstructions: { draggable: t('dashboard.moveWidgetHint') },
    announcements: {
      onDragStart: ({ active }) => labelled(t('dashboard.moveWidgetAria'), name(active)),
      onDragOver: placed,
      onDragEnd: placed,
      onDragCancel: ({ active }) => labelled(t('common:actions.cancel'), name(active)),
    },
  };
}
