import { IconGripVertical } from '@tabler/icons-react';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { dropWidget, readWidgetOrder, type TimesWidgetId } from './widgetOrder';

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

/** The widgets in the user's order. In place of dragging, a press takes a widget up and a press on another one drops it there. */
export function TimesWidgets({ widgets, ordering }: TimesWidgetsProps) {
  const [order, setOrder] = useState(readWidgetOrder);
  const [taken, setTaken] = useState<TimesWidgetId>();
  const [under, setUnder] = useState<TimesWidgetId>();

  const letGo = () => {
    setTaken(undefined);
    setUnder(undefined);
  };
  const dropOn = (target: TimesWidgetId) => {
    if (taken && taken !== target) setOrder(dropWidget(order, taken, target));
    letGo();
  };

  return order.map((id) => (
    <TimesWidget
      key={id}
      id={id}
      ordering={ordering}
      taken={taken === id}
      under={under === id && taken !== id}
      onTake={() => setTaken(id)}
      onOver={() => setUnder(id)}
      onDrop={() => dropOn(id)}
      onEnd={letGo}
      onPress={() => (taken ? dropOn(id) : setTaken(id))}
    >
      {widgets[id]}
    </TimesWidget>
  ));
}

interface TimesWidgetProps {
  id: TimesWidgetId;
  ordering: boolean;
  taken: boolean;
  /** Another widget is dragged over this one. */
  under: boolean;
  onTake: () => void;
  onOver: () => void;
  onDrop: () => void;
  onEnd: () => void;
  onPress: () => void;
  children: ReactNode;
}

function TimesWidget({ id, ordering, taken, under, onTake, onOver, onDrop, onEnd, onPress, children }: TimesWidgetProps) {
  const { t } = useTranslation('recording');
  const look = `${under ? 'border-accent bg-accent/10' : 'border-line'} ${taken ? 'opacity-50' : ''}`;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its button serves those who don't drag
    <div
      draggable={ordering}
      onDragStart={(event) => {
        event.dataTransfer.effectAllowed = 'move';
        event.dataTransfer.setData('text/plain', id);
        onTake();
      }}
      onDragOver={(event) => {
        event.preventDefault();
        onOver();
      }}
      onDrop={(event) => {
        event.preventDefault();
        onDrop();
      }}
      onDragEnd={onEnd}
      className={ordering ? `cursor-grab rounded-card border-2 border-dashed p-2 ${look}` : ''}
    >
      {ordering && (
        <button type="button" aria-pressed={taken} onClick={onPress} className="btn btn-plain w-full justify-start px-1">
          <IconGripVertical size={18} aria-hidden />
          {t(NAMES[id])}
        </button>
      )}
      {children}
    </div>
  );
}
