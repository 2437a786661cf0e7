/*
 * Offers one button for tables and one for charts, which share a single list of templates. The
 * state names the kind whose list is open, so opening one closes the other, and the entries are
 * built from that kind. Choosing an entry hands a complete widget to the caller and closes the
 * list. Once the permitted number of added widgets is reached, a notice takes the place of the
 * menu.
 */
import { IconChartBar, IconTable } from '@tabler/icons-react';
import { useRef, useState } from 'react';
import { useDomainTranslation } from '../i18n/domain';
import { prefixed } from '../lib/text';
import { useDismiss } from '../ui/useDismiss';
import { type NewWidget, TABLE_TEMPLATES } from './widgetTypes';

/**
 * The type serves both as the template of the new widget and as its chart type, so it has to be a
 * valid value for each.
 */
const dashboardChartKinds = [
  { type: 'line', labelKey: 'dashboard.chartLine' },
  { type: 'bar', labelKey: 'dashboard.chartBar' },
  { type: 'stacked-bar', labelKey: 'dashboard.chartStacked' },
  { type: 'donut', labelKey: 'dashboard.chartDonut' },
] as const;

interface AddWidgetMenuProps {
  onAdd: (widget: NewWidget) => void;
  dynamicCount: number;
  maxDynamic: number;
}

export function AddWidgetMenu({ onAdd, dynamicCount, maxDynamic }: AddWidgetMenuProps) {
  const { t } = useDomainTranslation('session');
  const [open, setOpen] = useState<'table' | 'chart' | null>(null);
  const menu = useRef<HTMLDivElement>(null);

  // This call stands before the early return below, because hooks have to run in the same order in
  // each render, also when the limit is reached.
  useDismiss(menu, open !== null, () => setOpen(null));

  if (dynamicCount >= maxDynamic) return <p className="py-3 text-sm text-soft">{t('dashboard.widgetLimitReached')}</p>;

  // While no list is open this takes the chart branch, but the result is not rendered then.
  const choices: { label: string; widget: NewWidget }[] =
    open === 'table'
      ? TABLE_TEMPLATES.map((template) => ({
          label: t(`dashboard.${prefixed('template', template)}`),
          widget: { type: 'table', template },
        }))
      : dashboardChartKinds.map(({ type, labelKey }) => ({
          label: t(labelKey),
          widget: { type: 'chart', template: type, chartConfig: { chartType: type, xAxis: 'stepNr', yAxis: 'avgSec' } },
        }));

  return (
    <div ref={menu} className="relative flex flex-wrap gap-2">
      {(['table', 'chart'] as const).map((kind) => {
        // The name begins with a capital because JSX takes a lower-case name for an HTML element.
        const Glyph = kind === 'table' ? IconTable : IconChartBar;
        return (
          <button
            key={kind}
            type="button"
            aria-expanded={open === kind}
            className="btn btn-outline"
            onClick={() => setOpen(open === kind ? null : kind)}
          >
            <Glyph size={18} aria-hidden />
            {t(kind === 'table' ? 'dashboard.addTable' : 'dashboard.addChart')}
          </button>
        );
      })}
      {open && (
        <ul className="card absolute top-full left-0 z-20 mt-1 w-64 p-1">
          {choices.map(({ label, widget }) => (
            <li key={widget.template}>
              <button
                type="button"
                className="btn btn-plain w-full justify-start"
                onClick={() => {
                  onAdd(widget);
                  setOpen(null);
                }}
              >
                {label}
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}
