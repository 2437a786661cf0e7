import {
  closestCenter,
  DndContext,
  type DragEndEvent,
  KeyboardSensor,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { SortableContext, sortableKeyboardCoordinates } from '@dnd-kit/sortable';
import { memo, type ReactNode, useMemo, useState } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { localDateKey } from '../lib/dates';
import { moveOnto } from '../lib/list';
import { prefixed } from '../lib/text';
import { AddWidgetMenu } from './AddWidgetMenu';
import { ChartWidget, chartName, DEFAULT_CHART } from './ChartWidget';
import { dashboardData, type HomeRecords } from './dashboardData';
import { dragTexts } from './dragTexts';
import { exampleWidgets } from './ExampleWidgets';
import { MethodChecklistWidget } from './MethodChecklistWidget';
import { methodCatalog } from './methodCatalog';
import { sessionWidgets } from './SessionWidgets';
import { SortableWidget } from './SortableWidget';
import { TableWidget } from './TableWidget';
import { useDashboardLayout } from './useDashboardLayout';
import { defaultWidgetOrder, type FixedWidget, isDynamicWidget, type WidgetConfig } from './widgetTypes';

/** Narrow widgets share a line where there is room; each line is filled. */
const WIDTHS: Record<FixedWidget, string> = {
  header: 'w-full',
  kpis: 'w-full',
  kpiTable: 'w-full',
  barChart: 'grow-[3] basis-80',
  sparkline: 'grow basis-36',
  gauge: 'grow basis-36',
  coaching: 'w-full',
};

/** Widgets of so many sizes would only tumble over each other while one is dragged; the one it would replace is marked. */
const stayInPlace = () => null;

const isFixed = (id: string): id is FixedWidget => (defaultWidgetOrder as readonly string[]).includes(id);

/** Rests while the page around it changes, as with each letter of a search. */
export const Dashboard = memo(function Dashboard({ records }: { records: HomeRecords }) {
  const { t, i18n } = useDomainTranslation('session');
  const layout = useDashboardLayout();
  const [today] = useState(() => localDateKey());
  const data = useMemo(() => dashboardData(records, today), [records, today]);
  const [editMode, setEditMode] = useState(false);
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 5 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  );

  const kpiTable = { selectedKpis: layout.kpiSelection, onToggleKpi: layout.toggleKpiSelection, editMode };
  const fixedWidgets = data.session
    ? sessionWidgets({ ...data, session: data.session }, kpiTable, t)
    : exampleWidgets(kpiTable, t);

  const renderDynamic = (config: WidgetConfig): ReactNode => {
    switch (config.type) {
      case 'table':
        return (
          <TableWidget
            config={config}
            onUpdateColumns={(columns) => layout.updateWidgetConfig(config.id, { columns })}
            steps={data.steps}
            stepSummaries={data.summary.stepSummaries}
            calcState={data.calcState}
            reflections={data.reflections}
            targetTaktTimeSec={data.session?.targetTaktTimeSec}
          />
        );
      case 'chart':
        return (
          <ChartWidget
            config={config}
            steps={data.steps}
            hasCurrentData={data.hasCurrentData}
            calcState={data.calcState}
            onUpdateChartConfig={(change) =>
              layout.changeWidget(config.id, ({ chartConfig = DEFAULT_CHART }) => ({
                chartConfig: { ...chartConfig, ...change },
              }))
            }
          />
        );
      case 'method': {
        const method = methodCatalog.find(({ id }) => id === config.methodId);
        if (!method) return null;
        return (
          <MethodChecklistWidget
            method={method}
            checked={config.checkedSteps ?? []}
            readOnly={!data.session}
            onToggleLine={(line) =>
              layout.changeWidget(config.id, ({ checkedSteps = [] }) => ({
                checkedSteps: checkedSteps.includes(line)
                  ? checkedSteps.filter((other) => other !== line)
                  : [...checkedSteps, line],
              }))
            }
          />
        );
      }
      default:
        return null;
    }
  };

  const renderWidget = (id: string): ReactNode => {
    const config = layout.widgetConfigs[id];
    if (isDynamicWidget(id)) return config ? renderDynamic(config) : null;
    return isFixed(id) ? fixedWidgets[id] : null;
  };

  const nameOf = (id: string): string => {
    if (isFixed(id)) return t(widgetLabelKeys[id]);
    const { type, template = '', methodId, chartConfig } = layout.widgetConfigs[id] ?? {};
    if (type === 'chart') return chartName(chartConfig, i18n.language);
    const method = methodCatalog.find((other) => other.id === methodId);
    return method ? t(method.nameKey) : t(`dashboard.${prefixed('template', template)}`);
  };

  const shown = layout.order.filter((id) => !layout.hidden.has(id));
  const handleWidgetDragEnd = ({ active, over }: DragEndEvent) => {
    if (over) layout.setOrder((order) => moveOnto(order, String(active.id), String(over.id)));
  };

  // The button stands beside the header while that comes first, and on a line of its own otherwise.
  const besideHeader = !editMode && shown[0] === 'header';
  return (
    <section className={`card relative mb-8 p-3 sm:p-6 ${data.session ? '' : 'bg-linear-to-b from-primary/5 to-transparent'}`}>
      <div className={besideHeader ? 'absolute top-3 right-3 sm:top-6 sm:right-6' : 'mb-3 flex flex-wrap items-start gap-2'}>
        {editMode && (
          <>
            <button type="button" className="btn btn-plain" onClick={layout.resetLayout}>
              {t('dashboard.resetLayout')}
            </button>
            {layout.order.filter(isFixed).map((id) => (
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
        )}
        <button
          type="button"
          className={`btn ml-auto ${editMode ? 'btn-primary' : 'btn-outline'}`}
          aria-label={t(editMode ? 'dashboard.editDoneAriaLabel' : 'dashboard.customizeAriaLabel')}
          onClick={() => setEditMode(!editMode)}
        >
          {t(editMode ? 'dashboard.editDone' : 'dashboard.customize')}
        </button>
      </div>
      <DndContext
        sensors={sensors}
        collisionDetection={closestCenter}
        accessibility={dragTexts(nameOf, t)}
        onDragEnd={handleWidgetDragEnd}
      >
        <SortableContext items={shown} strategy={stayInPlace}>
          <div className="flex flex-wrap gap-3">
            {shown.map((id) => {
              const content = renderWidget(id);
              if (!content) return null;
              return (
                <SortableWidget
                  key={id}
                  id={id}
                  editMode={editMode}
                  className={`${isFixed(id) ? WIDTHS[id] : 'w-full'} ${besideHeader && id === 'header' ? 'sm:pr-36' : ''}`}
                  onRemove={() => (isDynamicWidget(id) ? layout.removeWidget(id) : layout.toggleHidden(id))}
                >
                  {content}
                </SortableWidget>
              );
            })}
          </div>
        </SortableContext>
      </DndContext>
    </section>
  );
});

const widgetLabelKeys: Record<FixedWidget, string> = {
  header: 'dashboard.widgetHeader',
  kpis: 'dashboard.widgetKpis',
  kpiTable: 'dashboard.widgetKpiTable',
  barChart: 'dashboard.widgetBarChart',
  sparkline: 'dashboard.widgetSparkline',
  gauge: 'dashboard.widgetGauge',
  coaching: 'dashboard.widgetCoaching',
};
