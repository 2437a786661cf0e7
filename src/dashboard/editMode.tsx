// What only somebody who customizes the dashboard needs; it is fetched then.
import {
  closestCenter,
  DndContext,
  type DragEndEvent,
  type KeyboardCoordinateGetter,
  KeyboardSensor,
  PointerSensor,
  type UniqueIdentifier,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { SortableContext } from '@dnd-kit/sortable';
import type { ReactNode } from 'react';
import { chartTypeTitle, optionLabel, xAxisOptions, yMetricLabels } from '../charts/options';
import { useDomainTranslation } from '../i18n/domain';
import { labelled } from '../i18n/format';
import { moveOnto } from '../lib/list';
import { prefixed } from '../lib/text';
import { AddWidgetMenu } from './AddWidgetMenu';
import { DEFAULT_CHART } from './ChartWidget';
import { dragTexts } from './dragTexts';
import { methodCatalog } from './methodCatalog';
import { SortableWidget } from './SortableWidget';
import type { useDashboardLayout } from './useDashboardLayout';
import { type FixedWidget, isDynamicWidget, isFixedWidget } from './widgetTypes';

type Layout = ReturnType<typeof useDashboardLayout>;

/** Shows, hides and adds widgets. */
export function LayoutTools({ layout }: { layout: Layout }) {
  const { t } = useDomainTranslation('session');
  return (
    <>
      <button type="button" className="btn btn-plain" onClick={layout.resetLayout}>
        {t('dashboard.resetLayout')}
      </button>
      {layout.order.filter(isFixedWidget).map((id) => (
        <button
          key={id}
          type="button"
          aria-pressed={!layout.hidden.has(id)}
          className="btn btn-outline"
          onClick={() => layout.toggleHidden(id)}
        >
          <span aria-hidden="true">{layout.hidden.has(id) ? '○' : '●'}</span> {t(widgetLabelKeys[id])}
        </button>
      ))}
      <AddWidgetMenu onAdd={layout.addWidget} dynamicCount={layout.dynamicCount} maxDynamic={layout.maxDynamic} />
    </>
  );
}

interface PlacedWidget {
  id: string;
  className: string;
  content: ReactNode;
}

/** Widgets of so many sizes would only tumble over each other while one is dragged; the one it would replace is marked. */
const stayInPlace = () => null;

const ARROWS: Partial<Record<string, number>> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

/** The arrow keys lead from one place to the next. There the centres meet, or a wide widget would lie nearer to another one. */
const toNeighbour: KeyboardCoordinateGetter = (event, { context: { active, over, collisionRect, droppableRects } }) => {
  const step = ARROWS[event.code];
  const { items = [] }: { items?: UniqueIdentifier[] } = active?.data.current?.sortable ?? {};
  const place = items.indexOf((over ?? active)?.id ?? '');
  const rect = step && droppableRects.get(items[place + step] ?? '');
  if (!rect || !collisionRect) return undefined;
  event.preventDefault();
  return {
    x: rect.left + (rect.width - collisionRect.width) / 2,
    y: rect.top + (rect.height - collisionRect.height) / 2,
  };
};

/** The widgets with handles to move them and buttons to remove them. */
export function MovableWidgets({ widgets, layout }: { widgets: readonly PlacedWidget[]; layout: Layout }) {
  const { t, i18n } = useDomainTranslation('session');
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 5 } }),
    // While the page still glides to the place of one press, the next one would be lost.
    useSensor(KeyboardSensor, { coordinateGetter: toNeighbour, scrollBehavior: 'auto' }),
  );
  const nameOf = (id: string): string => {
    if (isFixedWidget(id)) return t(widgetLabelKeys[id]);
    const { type, template = '', methodId, chartConfig } = layout.widgetConfigs[id] ?? {};
    if (type === 'chart') {
      const { chartType, xAxis, yAxis } = chartConfig ?? DEFAULT_CHART;
      // There may be several of one type.
      const axes = `${yMetricLabels(t)[yAxis] ?? yAxis}, ${optionLabel(xAxisOptions(t), xAxis)}`;
      return labelled(chartTypeTitle(chartType, i18n.language, t), axes);
    }
    const method = methodCatalog.find((other) => other.id === methodId);
    return method ? t(method.nameKey) : t(`dashboard.${prefixed('template', template)}`);
  };
  const move = ({ active, over }: DragEndEvent) => {
    if (over) layout.setOrder((order) => moveOnto(order, String(active.id), String(over.id)));
  };
  return (
    <DndContext sensors={sensors} collisionDetection={closestCenter} accessibility={dragTexts(nameOf, t)} onDragEnd={move}>
      <SortableContext items={widgets.map(({ id }) => id)} strategy={stayInPlace}>
        <div className="flex flex-wrap gap-3">
          {widgets.map(({ id, className, content }) => (
            <SortableWidget
              key={id}
              id={id}
              name={nameOf(id)}
              className={className}
              onRemove={() => (isDynamicWidget(id) ? layout.removeWidget(id) : layout.toggleHidden(id))}
            >
              {content}
            </SortableWidget>
          ))}
        </div>
      </SortableContext>
    </DndContext>
  );
}

const widgetLabelKeys: Record<FixedWidget, string> = {
  header: 'dashboard.widgetHeader',
  kpis: 'dashboard.widgetKpis',
  kpiTable: 'dashboard.widgetKpiTable',
  barChart: 'dashboard.widgetBarChart',
  sparkline: 'dashboard.widgetSparkline',
  gauge: 'dashboard.widgetGauge',
  coaching: 'dashboard.widgetCoaching',
};
