/*
 * Shows the stored coachings as a table on screen and as a plain list on paper, both built from
 * the same chosen columns. The choice is read from storage once, held in state and written back by
 * an effect. A press on an answer opens it in a dialog; if that closes with an unsaved text, a
 * restore offer can open it again. Editing and deleting a whole coaching is left to the caller
 * through onEdit and onDelete.
 */
import { IconAdjustments, IconPencil, IconTrash } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useIsReplaced } from '../db/live';
import type { CoachingQuestionKey, Reflection } from '../db/types';
import { formatDay, formatRounded, labelled } from '../i18n/format';
import { toggled } from '../lib/list';
import { IconButton } from '../ui/IconButton';
import { Spinner } from '../ui/Spinner';
import { softEdge } from '../ui/softEdge';
import { usePrinting } from '../ui/usePrinting';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import { ColumnChooser } from './ColumnChooser';
import { buildColumns, type ReflectionColumn, readVisibleColumns, writeVisibleColumns } from './columns';
import { ReflectionFieldDialog } from './ReflectionFieldDialog';
import { RATING_COLORS } from './ratingColors';
import { type MeasurabilityRating, previewLine, rateMeasurability } from './reflection';

const RATING_TEXTS: Record<MeasurabilityRating, string> = {
  green: 'table.measGreen',
  yellow: 'table.measYellow',
  red: 'table.measRed',
};

interface ReflectionTableProps {
  reflections: Reflection[];
  onEdit: (reflection: Reflection) => void;
  onDelete: (id: number) => void;
  /**
   * While this is set, the delete buttons of all rows are disabled, and the row with this id shows
   * a spinner.
   */
  deletingId: number | undefined;
}

/**
 * Holds all that the dialog needs, so that a restore offer can open the same answer again from
 * this object alone.
 */
interface OpenAnswer {
  reflection: Reflection;
  fieldKey: CoachingQuestionKey;
  questionLabel: string;
  typed?: string;
}

/** Every coaching as a row, with the columns that the user picks. */
export function ReflectionTable({ reflections, onEdit, onDelete, deletingId }: ReflectionTableProps) {
  const { t } = useTranslation('coaching');
  // Passes the function itself, so that React reads the storage for the first render and not for
  // each one.
  const [visible, setVisible] = useState(readVisibleColumns);
  const [choosing, setChoosing] = useState(false);
  const [openAnswer, setOpenAnswer] = useState<OpenAnswer>();
  // The hook stands in the condition and so runs on every render, as React demands; with no answer
  // open, find matches nothing and it gets undefined. Setting the state during the render makes
  // React start over at once, before the dialog is shown again with the old reflection.
  if (useIsReplaced(reflections.find(({ id }) => id === openAnswer?.reflection.id))) setOpenAnswer(undefined);
  const { offer, offers } = useRestoreOffers();
  // Without a text there is nothing to restore, but an empty string is a change and is offered.
  // The callback keeps the openAnswer of this render, which is why it can still reopen the dialog
  // after the state has been cleared.
  const closeAnswer = (typed?: string) => {
    setOpenAnswer(undefined);
    if (openAnswer && typed !== undefined) offer(typed, () => setOpenAnswer({ ...openAnswer, typed }));
  };
  const printing = usePrinting();
  // Runs after the first render too, so the default columns are stored as soon as the table has
  // been shown.
  useEffect(() => writeVisibleColumns(visible), [visible]);

  // Built anew on each render, since the key figures among the columns depend on settings read at
  // that moment.
  const columns = buildColumns(t);
  // The order is that of buildColumns, not that of picking: ['custom:Weg', 'measurability'] shows
  // the measurability first. Ids without a column show nothing here but stay in the state, and so
  // in storage.
  const shown = columns.filter(({ id }) => visible.includes(id));

  return (
    <section className="card">
      <div className="relative flex flex-wrap items-center justify-between gap-x-3 p-3 pl-4">
        <h2 className="font-semibold">{t('table.title')}</h2>
        <button
          type="button"
          aria-expanded={choosing}
          onClick={() => setChoosing(!choosing)}
          className="btn btn-outline flex-none"
        >
          <IconAdjustments size={18} aria-hidden />
          {t('table.columns')}
        </button>
        {choosing && (
          <ColumnChooser
            columns={columns}
            visible={visible}
            onToggle={(id) => setVisible((ids) => toggled(ids, id))}
            onClose={() => setChoosing(false)}
          />
        )}
      </div>
      {reflections.length === 0 ? (
        <p className="px-4 pt-4 pb-8 text-center text-soft">{t('table.empty')}</p>
      ) : printing ? (
        <PrintedReflections reflections={reflections} columns={shown} />
      ) : (
        <div ref={softEdge} className="scroll-x rounded-b-card border-t border-line sm:scroll-pr-28">
          <table className="w-full text-left text-sm">
            <thead className="text-soft">
              <tr>
                <th className="sticky left-0 z-1 bg-card px-4 py-3 align-bottom font-medium">{t('table.date')}</th>
                {shown.map(({ id, shortLabel }) => (
                  <th key={id} className="px-2 py-3 align-bottom font-medium">
                    <span className="block w-max max-w-40 wrap-anywhere">{shortLabel}</span>
                  </th>
                ))}
                <td className="bg-card sm:sticky sm:right-0" />
              </tr>
            </thead>
            <tbody>
              {reflections.map((reflection) => (
                <tr key={reflection.id} className="border-t border-line">
                  <th className="sticky left-0 z-1 bg-card px-4 py-2 font-semibold whitespace-nowrap tabular-nums">
                    {formatDay(reflection.date)}
                  </th>
                  {shown.map((column) => (
                    <td key={column.id} className="px-2 py-1">
                      <Cell
                        reflection={reflection}
                        column={column}
                        onOpen={(fieldKey) => setOpenAnswer({ reflection, fieldKey, questionLabel: column.label })}
                      />
                    </td>
                  ))}
                  <td className="bg-card py-1 pr-2 sm:sticky sm:right-0">
                    <div className="flex justify-end">
                      <IconButton
                        icon={IconPencil}
                        label={t('table.editAriaLabel')}
                        title={t('table.editTitle')}
                        onClick={() => onEdit(reflection)}
                      />
                      <button
                        type="button"
                        aria-label={t('table.deleteAriaLabel')}
                        title={t('table.deleteTitle')}
                        disabled={deletingId !== undefined}
                        onClick={() => onDelete(reflection.id)}
                        className="btn btn-icon btn-remove"
                      >
                        {deletingId === reflection.id ? <Spinner size="sm" /> : <IconTrash size={20} aria-hidden />}
                      </button>
                    </div>
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      )}
      {offers}
      {openAnswer && <ReflectionFieldDialog {...openAnswer} onClose={closeAnswer} />}
    </section>
  );
}

/** The same on paper: every answer in full, and below them what has no room beside them. */
function PrintedReflections({ reflections, columns }: { reflections: Reflection[]; columns: ReflectionColumn[] }) {
  // Answers take the full width and keep their line breaks, while ratings and figures flow side by
  // side. Testing the group again inside the row also narrows the column to what Figure accepts.
  return (
    <ul className="px-4 text-sm">
      {reflections.map((reflection) => (
        <li key={reflection.id} className="flex flex-wrap gap-x-6 gap-y-1 border-t border-line py-3">
          <strong className="w-full tabular-nums">{formatDay(reflection.date)}</strong>
          {columns.map((column) => (
            <div
              key={column.id}
              className={column.group === 'question' ? 'w-full wrap-anywhere whitespace-pre-line' : 'flex gap-1'}
            >
              <span className="text-soft">{labelled(column.label)}</span>
              {column.group === 'question' ? reflection[column.field] : <Figure reflection={reflection} column={column} />}
            </div>
          ))}
        </li>
      ))}
    </ul>
  );
}

interface CellProps {
  reflection: Reflection;
  column: ReflectionColumn;
  /**
   * Gets the field alone; the table adds the reflection and the label of the column.
   */
  onOpen: (field: CoachingQuestionKey) => void;
}

/**
 * Answers become buttons that open the dialog, everything else goes to Figure. An empty answer
 * gets no button, so the dialog can't be opened from it here.
 */
function Cell({ reflection, column, onOpen }: CellProps) {
  if (column.group === 'question') {
    const answer = reflection[column.field];
    return answer ? (
      <button
        type="button"
        title={answer}
        onClick={() => onOpen(column.field)}
        className="-mx-1 flex min-h-11 w-max min-w-28 max-w-44 items-center rounded-control px-1 text-left hover:bg-raised sm:max-w-60"
      >
        <span className="line-clamp-2 wrap-anywhere">{previewLine(answer, 60)}</span>
      </button>
    ) : (
      <NoValue />
    );
  }
  return <Figure reflection={reflection} column={column} />;
}

/**
 * A new group added to ReflectionColumn would land in this type as well, and Figure would look it
 * up as a custom figure until it gets a branch of its own.
 */
type FigureColumn = Exclude<ReflectionColumn, { group: 'question' }>;

function Figure({ reflection, column }: { reflection: Reflection; column: FigureColumn }) {
  if (column.group === 'meta') {
    const rating = rateMeasurability(reflection.measurability);
    return rating ? <Rating rating={rating} /> : <NoValue />;
  }
  // A standard figure is found by its key and takes its unit from the column, hence from the
  // present settings. A custom one is found by its name and brings the unit stored with it. After
  // a custom figure is renamed, values stored under the old name no longer match the new column.
  const figure =
    column.group === 'kpi'
      ? { value: reflection.kpis?.[column.kpi], unit: column.unit }
      : reflection.customKpis?.find(({ name }) => name === column.label);
  // Compares with undefined so that a measured 0 is still shown. Undefined covers both a coaching
  // without this figure and a custom name that isn't found.
  if (figure?.value === undefined) return <NoValue />;
  return (
    <span className="whitespace-nowrap tabular-nums">
      {formatRounded(figure.value, 6)}
      {figure.unit}
    </span>
  );
}

/**
 * Repeats the rating in words, so that it doesn't depend on the colour of the dot. The fixed width
 * is dropped in print, where there is no column to keep steady.
 */
function Rating({ rating }: { rating: MeasurabilityRating }) {
  const { t } = useTranslation('coaching');
  const text = t(RATING_TEXTS[rating]);
  return (
    <span className="flex w-36 items-center gap-2 print:w-auto">
      <span title={text} className={`size-2.5 flex-none rounded-full bg-current ${RATING_COLORS[rating]}`} />
      {text}
    </span>
  );
}

/**
 * Stands for an empty answer, a missing figure and a measurability without a rating alike.
 */
function NoValue() {
  return <span className="text-soft">--</span>;
}
