import { memo, type ReactNode, Suspense, useMemo, useState } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { labelled } from '../i18n/format';
import { awaited } from '../lib/awaited';
import { localDateKey } from '../lib/dates';
import { loadOrReload } from '../lib/loadOrReload';
import { TAB_KEYS } from '../lib/storage';
import { ErrorBoundary } from '../ui/ErrorBoundary';
import { FetchedPart } from '../ui/FetchedPart';
import { useBusyAction } from '../ui/useBusyAction';
import { dashboardData, type HomeRecords } from './dashboardData';
import { exampleWidgets } from './ExampleWidgets';
import { methodCatalog } from './methodCatalog';
import { sessionWidgets } from './SessionWidgets';
import { useDashboardLayout } from './useDashboardLayout';
import { type FixedWidget, isFixedWidget } from './widgetTypes';

/** Fetched for dashboards that hold one. */
const loadDynamicWidget = async () => (await import('./DynamicWidget')).DynamicWidget;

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

/** Rests while the page around it changes, as with each letter of a search. */
export const Dashboard = memo(function Dashboard({ records }: { records: HomeRecords }) {
  const { t } = useDomainTranslation('session');
  const layout = useDashboardLayout();
  const [today] = useState(() => localDateKey());
  const data = useMemo(() => dashboardData(records, today), [records, today]);
  const [editing, setEditing] = useState<typeof import('./editMode')>();
  const edit = useBusyAction(
    async () => setEditing(await awaited(loadOrReload(TAB_KEYS.reloadedForPage, () => import('./editMode')))),
    'session:dashboard.customize',
  );
  const editMode = editing !== undefined;

  const kpiTable = { selectedKpis: layout.kpiSelection, onToggleKpi: layout.toggleKpiSelection, editMode };
  const fixedWidgets = data.session
    ? sessionWidgets({ ...data, session: data.session }, kpiTable, t)
    : exampleWidgets(kpiTable, t);

  const renderWidget = (id: string): ReactNode => {
    if (isFixedWidget(id)) return fixedWidgets[id];
    const config = layout.widgetConfigs[id];
    const isUnknown = config?.type === 'method' && !methodCatalog.some((method) => method.id === config.methodId);
    return (
      config &&
      !isUnknown && (
        <ErrorBoundary>
          <Suspense>
            <FetchedPart load={loadDynamicWidget} config={config} data={data} layout={layout} />
          </Suspense>
        </ErrorBoundary>
      )
    );
  };

  const shown = layout.order.filter((id) => !layout.hidden.has(id));
  // The button stands beside the header while that comes first and leaves it room, and on a line of its own otherwise.
  const besideHeader = !editMode && shown[0] === 'header';
  const widgets = shown
    .map((id) => ({
      id,
      content: renderWidget(id),
      className: `flex min-w-0 flex-col ${isFixedWidget(id) ? WIDTHS[id] : 'w-full'} ${besideHeader && id === 'header' ? 'sm:pr-36' : ''}`,
    }))
    .filter(({ content }) => content);

  return (
    <section
      className={`card relative mb-8 p-3 sm:p-6 ${data.session ? '' : 'print:hidden bg-linear-to-b from-primary/5 to-transparent'}`}
    >
      <div
        className={`mb-3 flex flex-wrap items-start gap-2 ${besideHeader ? 'min-[20rem]:absolute min-[20rem]:top-3 min-[20rem]:right-3 sm:top-6 sm:right-6' : ''}`}
      >
        {editing && <editing.LayoutTools layout={layout} />}
        <button
          type="button"
          className="btn btn-outline ml-auto"
          aria-label={
            editMode ? labelled(t('dashboard.editDone'), t('dashboard.editDoneAriaLabel')) : t('dashboard.customizeAriaLabel')
          }
          onClick={() => (editMode ? setEditing(undefined) : edit.run())}
        >
          {t(editMode ? 'dashboard.editDone' : 'dashboard.customize')}
        </button>
      </div>
      {editing ? (
        <editing.MovableWidgets widgets={widgets} layout={layout} />
      ) : (
        <div className="flex flex-wrap gap-3">
          {widgets.map(({ id, className, content }) => (
            <div key={id} className={className}>
              <div className="min-w-0 flex-1">{content}</div>
            </div>
          ))}
        </div>
      )}
    </section>
  );
});
