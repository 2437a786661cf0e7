/*
 * Lists improvement methods by category, unfolds the texts of one at a time and puts a method on
 * the dashboard as a widget. Category and open method are local state, while the widgets come from
 * the dashboard's layout. That layout decides whether a row offers a plus or a tick, so an added
 * method changes its icon without any state here.
 */
import { IconCheck, IconChevronDown, IconPlus } from '@tabler/icons-react';
import { useState } from 'react';
import {
  approachLines,
  type Method,
  methodCatalog,
  methodCategories,
  methodFields,
  methodTextKey,
} from '../dashboard/methodCatalog';
import { useDashboardLayout } from '../dashboard/useDashboardLayout';
import { methodWidgetId } from '../dashboard/widgetTypes';
import { useDomainTranslation } from '../i18n/domain';
import { labelled } from '../i18n/format';
import { prefixed } from '../lib/text';
import { IconButton } from '../ui/IconButton';

/** The improvement methods, each of which can become a checklist on the dashboard. */
export function MethodCatalogSection() {
  const { t } = useDomainTranslation('session');
  const { widgetConfigs, addWidget } = useDashboardLayout();
  const [category, setCategory] = useState<(typeof methodCategories)[number]['value']>('all');
  // A single id, so opening one method closes the other. It isn't cleared by a change of category:
  // an open method that is filtered out is open again when its category returns.
  const [expanded, setExpanded] = useState<string | null>(null);
  const shown = methodCatalog.filter((method) => category === 'all' || method.category === category);
  return (
    <div>
      <div className="mb-3 flex flex-wrap gap-2">
        {methodCategories.map(({ value, labelKey }) => (
          <button
            key={value}
            type="button"
            aria-pressed={value === category}
            className="btn btn-outline px-3"
            onClick={() => setCategory(value)}
          >
            {t(labelKey)}
          </button>
        ))}
      </div>
      <ul className="divide-y divide-line border-y border-line">
        {shown.map((method) => {
          const isOpen = method.id === expanded;
          // The widget's id is derived from the method's, so looking up the key is enough to tell
          // whether the method is there.
          const onDashboard = methodWidgetId(method.id) in widgetConfigs;
          return (
            <li key={method.id}>
              <div className="flex items-center gap-1">
                <button
                  type="button"
                  aria-expanded={isOpen}
                  className="flex min-h-12 min-w-0 flex-1 items-center gap-3 rounded-control px-1 text-left hover:bg-raised"
                  onClick={() => setExpanded(isOpen ? null : method.id)}
                >
                  <IconChevronDown
                    size={18}
                    aria-hidden
                    className={`flex-none text-soft transition-transform ${isOpen ? '' : '-rotate-90'}`}
                  />
                  <span className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3">
                    <span className="w-min max-w-full flex-auto font-medium break-words">{t(method.nameKey)}</span>
                    <span className="text-xs tracking-wide text-soft uppercase">{t(`methods.${method.category}`)}</span>
                  </span>
                </button>
                <IconButton
                  icon={onDashboard ? IconCheck : IconPlus}
                  label={labelled(t(onDashboard ? 'methods.alreadyOnDashboard' : 'methods.addToDashboard'), t(method.nameKey))}
                  className={onDashboard ? 'text-good' : 'btn-plain'}
                  aria-disabled={onDashboard}
                  onClick={() => {
                    // `aria-disabled` announces the state but doesn't stop clicks as `disabled`
                    // would, so this test is what keeps a second tap from adding the method again.
                    if (!onDashboard) addWidget({ type: 'method', template: 'method', methodId: method.id, checkedSteps: [] });
                  }}
                />
              </div>
              {isOpen && <MethodTexts method={method} />}
            </li>
          );
        })}
      </ul>
    </div>
  );
}

/**
 * Mounted just while its row is open, so the long texts of closed methods aren't looked up or
 * rendered.
 */
function MethodTexts({ method }: { method: Method }) {
  const { t } = useDomainTranslation('session');
  return (
    <div className="flex flex-col gap-4 pt-1 pb-4 pl-8 text-sm">
      {methodFields.map((field) => {
        // One translated text per field. For the steps it is split into lines for a numbered list,
        // and since the lines serve as keys, no two within a method may be the same.
        const text = t(methodTextKey(method.id, field));
        return (
          <section key={field}>
            <h4 className="mb-1 font-semibold text-soft">{t(`methods.${prefixed('field', field)}`)}</h4>
            {field === 'steps' ? (
              <ol className="flex list-decimal flex-col gap-1 pl-5">
                {approachLines(text).map((line) => (
                  <li key={line}>{line}</li>
                ))}
              </ol>
            ) : (
              <p className={field === 'tip' ? 'border-l-2 border-primary pl-3 italic' : ''}>{text}</p>
            )}
          </section>
        );
      })}
    </div>
  );
}
