import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useDomainTranslation } from '../i18n/domain';
import { buildTable, defaultColumns, type TableContent, type TableSources, type Tone, tableColumns } from './tableRows';
import { ChipRow, ChipsToggle, WidgetFrame } from './WidgetFrame';
import type { TableTemplate, WidgetConfig } from './widgetTypes';

const TONES: Record<Tone, string> = { good: 'text-good', warn: 'text-warn', bad: 'text-bad', soft: 'text-soft' };

interface TableWidgetProps extends TableSources {
  config: WidgetConfig;
  onUpdateColumns: (columns: string[]) => void;
}

export function TableWidget({ config, onUpdateColumns, ...sources }: TableWidgetProps) {
  const { t } = useDomainTranslation('session');
  const { t: tCommon } = useTranslation('common');
  const [choosing, setChoosing] = useState(false);
  if (!(config.template in tableColumns)) return <WidgetFrame title={config.template}>{null}</WidgetFrame>;

  const template = config.template as TableTemplate;
  const offered = tableColumns[template].map(({ key, labelKey }) => ({ key, label: t(labelKey) }));
  const chosen = config.columns ?? defaultColumns(template);
  const toggle = (key: string) =>
    onUpdateColumns(chosen.includes(key) ? chosen.filter((other) => other !== key) : [...chosen, key]);

  return (
    <WidgetFrame
      title={t(`dashboard.template${template[0]?.toUpperCase()}${template.slice(1)}`)}
      aside={
        offered.length > 0 && (
          <ChipsToggle open={choosing} onToggle={() => setChoosing(!choosing)} label={t('dashboard.configureColumns')} />
        )
      }
    >
      {choosing && <ChipRow chips={offered} isOn={(key) => chosen.includes(key)} onToggle={toggle} />}
      <ColumnTable
        content={buildTable(template, sources, t, tCommon)}
        columns={offered.filter(({ key }) => chosen.includes(key))}
      />
    </WidgetFrame>
  );
}

/** Rows of cells under their columns; without columns the label and the value of each row. */
function ColumnTable({ content, columns }: { content: TableContent; columns: readonly { key: string; label: string }[] }) {
  const { rows, footer, empty } = content;
  if (empty) return <p className={`py-2 text-sm ${TONES[empty.tone ?? 'soft']}`}>{empty.text}</p>;
  const keys = rows[0] && 'label' in rows[0].cells ? ['label', 'value'] : columns.map(({ key }) => key);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: a long table scrolls by keyboard too
    <div className="scroll-x max-h-96 overflow-y-auto" tabIndex={0}>
      <table className="w-full text-sm">
        {columns.length > 0 && (
          <thead>
            <tr>
              {columns.map(({ key, label }, i) => (
                <th
                  key={key}
                  scope="col"
                  className={`sticky top-0 bg-card py-2 pr-3 font-medium text-soft ${i > 0 ? 'text-right' : 'text-left'}`}
                >
                  {label}
                </th>
              ))}
            </tr>
          </thead>
        )}
        <tbody>
          {rows.map((row, r) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: rows have no state and names repeat
            <tr key={r} className={`border-t border-line ${row.tone ? `font-semibold ${TONES[row.tone]}` : ''}`}>
              {keys.map((key, i) => {
                const cell = row.cells[key];
                return (
                  <td
                    key={key}
                    title={cell?.title}
                    className={`max-w-48 truncate py-2 pr-3 tabular-nums ${i > 0 ? 'text-right' : ''} ${cell?.tone && !row.tone ? TONES[cell.tone] : ''}`}
                  >
                    {cell?.text}
                  </td>
                );
              })}
            </tr>
          ))}
        </tbody>
      </table>
      {footer && (
        <p className="flex justify-between border-t border-line py-2 text-sm">
          {footer.label} <strong className={TONES[footer.tone ?? 'soft']}>{footer.text}</strong>
        </p>
      )}
    </div>
  );
}
