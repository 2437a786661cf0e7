/*
 * Turns the stored config of an added widget into a table, a chart or a method checklist, chosen
 * by its type. The figures come in through the data, and each change goes back to the layout under
 * the id of the config, so the widget itself stores nothing.
 */
import { toggled } from '../lib/list';
import { ChartWidget, DEFAULT_CHART } from './ChartWidget';
import type { DashboardData } from './dashboardData';
import { MethodChecklistWidget } from './MethodChecklistWidget';
import { methodCatalog } from './methodCatalog';
import { TableWidget } from './TableWidget';
import type { useDashboardLayout } from './useDashboardLayout';
import type { WidgetConfig } from './widgetTypes';

interface DynamicWidgetProps {
  config: WidgetConfig;
  data: DashboardData;
  layout: ReturnType<typeof useDashboardLayout>;
}

/** A widget that the user added. */
export function DynamicWidget({ config, data, layout }: DynamicWidgetProps) {
  switch (config.type) {
    case 'table':
      // The columns are replaced as a whole, unlike the chart settings below, which are merged.
      return (
        <TableWidget
          config={config}
          onUpdateColumns={(columns) => layout.updateWidgetConfig(config.id, { columns })}
          steps={data.steps}
          calcState={data.calcState}
          reflections={data.reflections}
          targetTaktTimeSec={data.session?.targetTaktTimeSec}
        />
      );
    case 'chart':
      // A change holds just the touched fields. With {chartType: 'line'} a widget without settings
      // of its own becomes a line chart that keeps stepNr and avgSec from the default.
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
      // The Dashboard leaves out a checklist with an unknown method beforehand, so that no empty
      // place remains. Here the check also narrows the type.
      if (!method) return null;
      return (
        <MethodChecklistWidget
          method={method}
          checked={config.checkedSteps ?? []}
          readOnly={!data.session}
          onToggleLine={(line) =>
            layout.changeWidget(config.id, ({ checkedSteps = [] }) => ({ checkedSteps: toggled(checkedSteps, line) }))
          }
        />
      );
    }
    default:
      return null;
  }
}
