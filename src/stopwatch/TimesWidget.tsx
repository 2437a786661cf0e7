/*
 * Shows the three widgets in an order that the user can change by dragging and that is stored. The
 * contents come in ready-made, by id, and only their frames are drawn here. When useReorder
 * reports a drop, dropWidget works out and stores the new order, and setting the state redraws the
 * list.
 */
import { IconGripVertical } from '@tabler/icons-react';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { labelled } from '../i18n/format';
import { type DragHandlers, type HandleProps, useReorder } from '../ui/useReorder';
import { dropWidget, readWidgetOrder, type TimesWidgetId } from './widgetOrder';

/**
 * Translation keys, not texts. The Record type makes a new widget id without a name a type error.
 */
const NAMES: Record<TimesWidgetId, string> = {
  steps: 'times.widgetSteps',
  results: 'times.widgetResults',
  analyse: 'times.widgetAnalyse',
};

interface TimesWidgetsProps {
  widgets: Record<TimesWidgetId, ReactNode>;
  /** The user is putting them into another order. */
  ordering: boolean;
}

/** The widgets in the user's order. */
export function TimesWidgets({ widgets, ordering }: TimesWidgetsProps) {
  const { t } = useTranslation('recording');
  // Passed uncalled, so that storage is read at the first render only.
  const [order, setOrder] = useState(readWidgetOrder);
  const { taken, under, dragging, handle } = useReorder<TimesWidgetId>((id, target) => setOrder(dropWidget(order, id, target)));

  return order.map((id) => (
    <TimesWidget
      key={id}
      name={t(NAMES[id])}
      ordering={ordering}
      taken={taken === id}
      under={under === id}
      dragging={dragging(id)}
      handle={handle(id, taken === id)}
    >
      {widgets[id]}
    </TimesWidget>
  ));
}

interface TimesWidgetProps {
  name: string;
  ordering: boolean;
  taken: boolean;
  /** Another widget is dragged over this one. */
  under: boolean;
  dragging: DragHandlers;
  handle: HandleProps;
  children: ReactNode;
}

/**
 * The outer div stays the same in both states and only gains handlers, frame and handle while
 * ordering. Turning the ordering on or off therefore doesn't remount the content, and a clock
 * inside it isn't lost.
 */
function TimesWidget({ name, ordering, taken, under, dragging, handle, children }: TimesWidgetProps) {
  const { t } = useTranslation('recording');
  const look = `${under ? 'border-accent bg-accent/10' : 'border-line'} ${taken ? 'opacity-50' : ''}`;
  return (
    <div
      draggable={ordering}
      {...(ordering && dragging)}
      className={ordering ? `cursor-grab rounded-card border-2 border-dashed p-2 ${look}` : ''}
    >
      {ordering && (
        <span {...handle} className="btn btn-plain w-full justify-start px-1">
          <IconGripVertical size={18} role="img" aria-label={labelled(t('times.editOrder'))} />
          {name}
        </span>
      )}
      {children}
    </div>
  );
}
