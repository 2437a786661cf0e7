/*
 * Draws the table widget that a stored config describes. The template picks the columns,
 * buildTable turns the sources into rows whose cells are keyed by column, and ColumnTable lays out
 * the columns that are switched on. The selection is not kept here: a toggled chip hands a new
 * list to onUpdateColumns, and the table changes once that list comes back in config.columns.
 */
import { useTranslation } from 'react-i18next';
import { useDomainTranslation } from '../i18n/domain';
import { toggled } from '../lib/list';
import { prefixed } from '../lib/text';
import { softEdge } from '../ui/softEdge';
import { buildTable, defaultTableColumns, type TableContent, type TableSources, type Tone, tableColumns } from './tableRows';
import { FRAME_GROUND, WidgetFrame } from './WidgetFrame';
import { TABLE_TEMPLATES, type WidgetConfig } from './widgetTypes';

const TONES: Record<Tone, string> = { good: 'text-good', warn: 'text-warn', bad: 'text-bad', soft: 'text-soft' };

interface TableWidgetProps extends TableSources {
  config: WidgetConfig;
  /**
   * Gets the whole new selection, not just the column that was toggled.
   */
  onUpdateColumns: (columns: string[]) => void;
}

export function TableWidget({ config, onUpdateColumns, ...sources }: TableWidgetProps) {
  const { t } = useDomainTranslation('session');
  const { t: tCommon } = useTranslation('common');
  // Looking the template up narrows its type to the known ones. A config with an unknown template
  // still gets a frame, titled with the raw name, instead of breaking the dashboard.
  const template = TABLE_TEMPLATES.find((known) => known === config.template);
  if (!template) return <WidgetFrame title={config.template}>{null}</WidgetFrame>;

  const columns = tableColumns(template).map(({ key, labelKey, prose }) => ({
    key,
    label: labelKey && t(`dashboard.${labelKey}`),
    prose,
  }));
  // A column without a label cannot be named on a chip, so it is not offered here and the filter
  // below keeps it in sight whatever is chosen. With nothing to offer, the frame gets no settings
  // button.
  const offered = columns.flatMap(({ key, label }) => (label ? [{ key, label }] : []));
  // Defaults apply only until a selection is stored, and the first toggle starts from them. An
  // empty list is a selection too and stays empty.
  const chosen = config.columns ?? defaultTableColumns(template);

  return (
    <WidgetFrame
      title={t(`dashboard.${prefixed('template', template)}`)}
      choice={
        offered.length > 0
          ? { chips: offered, isOn: (key) => chosen.includes(key), onToggle: (key) => onUpdateColumns(toggled(chosen, key)) }
          : undefined
      }
    >
      <ColumnTable
        content={buildTable(template, sources, t, tCommon)}
        columns={columns.filter(({ key, label }) => !label || chosen.includes(key))}
      />
    </WidgetFrame>
  );
}

interface ShownColumn {
  key: string;
  /** Absent where the rows name themselves. */
  label?: string;
  prose?: boolean;
}

/** Rows of cells under their columns. The first column and the names of all stay in sight. */
function ColumnTable({ content, columns: shown }: { content: TableContent; columns: readonly ShownColumn[] }) {
  const { rows, footer, empty } = content;
  // Replaces the footer as well as the table.
  if (empty) return <p className={`py-2 text-sm ${TONES[empty.tone ?? 'soft']}`}>{empty.text}</p>;
  // The index counts visible columns: if the first one is switched off, the next takes over its
  // left alignment and sticky place. Later columns stand right unless they are prose.
  const align = (i: number) => (i > 0 && !shown[i]?.prose ? 'text-right' : 'text-left');
  const cellSpace = 'py-2 pr-2 last:pr-0 sm:pr-4';
  // The head row depends on the first visible column alone: without a label there, no column gets
  // a heading.
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: a long table scrolls by keyboard too
    <div ref={softEdge} className="scroll-x max-h-128 overflow-y-auto" tabIndex={0}>
      {shown.length > 0 && (
        <table className="w-full text-sm">
          {shown[0]?.label && (
            <thead>
              <tr>
                {shown.map(({ key, label }, i) => (
                  <th
                    key={key}
                    scope="col"
                    className={`sticky top-0 align-bottom font-medium text-soft ${cellSpace} ${FRAME_GROUND} ${align(i)} ${i > 0 ? '' : 'left-0 z-10'}`}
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
                {shown.map(({ key }, i) => {
                  // A row may lack a cell for a column; the empty td then keeps the others in
                  // line. A tone of the row wins over that of a cell.
                  const cell = row.cells[key];
                  return (
                    <td
                      key={key}
                      title={cell?.title}
                      className={`tabular-nums ${cellSpace} ${align(i)} ${i > 0 ? 'max-w-48 truncate' : `sticky left-0 min-w-24 max-w-28 hyphens-auto break-words sm:max-w-64 ${FRAME_GROUND}`} ${cell?.tone && !row.tone ? TONES[cell.tone] : ''}`}
                    >
                      {cell?.text}
                    </td>
                  );
                })}
              </tr>
            ))}
          </tbody>
        </table>
      )}
      {footer && (
        <p className="flex justify-between border-t border-line py-2 text-sm">
          {footer.label} <strong className={TONES[footer.tone ?? 'soft']}>{footer.text}</strong>
        </p>
      )}
    </div>
  );
}
