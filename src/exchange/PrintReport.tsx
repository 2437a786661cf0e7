/*
 * Shows a panel with a print button and renders the report itself through a portal into the
 * document's body. `Report` turns the session's fields into a table of facts and the steps into
 * columns, one for each measured cycle and then the statistics. `tablesOf` measures the columns'
 * text and begins a new table where the next group does not fit, and `MeasurementTable` repeats
 * number and name in front of its share. Measuring and drawing call the same `cell` function, so
 * both work on the same text.
 */
import { IconPrinter } from '@tabler/icons-react';
import type { TFunction } from 'i18next';
import { useEffect } from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import type { Session, SessionFields, Step } from '../db/types';
import { cycleTotalAt, type StepStats, stepStats, sum } from '../figures/steps';
import { countedSteps } from '../i18n/countedSteps';
import { formatDate, formatDay, formatRounded, formatSeconds } from '../i18n/format';
import { BOLD, textWidth } from '../lib/fitText';
import { entriesOf } from '../lib/records';
import { shownSteps } from '../recorder/stepNames';
import { useFocusTrap } from '../ui/useFocusTrap';
import { exportFileName } from './bundle';
import { ExportChoice } from './ExportChoice';
import './printReport.css';

const NOTHING = '—';

/** What an upright sheet leaves for the columns beside the names, and how large a cell's text is, in pixels. */
const ROOM = 615;
const TEXT_SIZE = 13.3;
/**
 * Added once to the width of a column's widest text, and to the number column as well.
 */
const CELL_PADDING = 9;

interface ReportProps {
  session: Session;
  steps: Step[];
}

/** Stands over the export dialog. What is printed lies beside the page, so that the page can be hidden as a whole. */
export function PrintReport({ session, steps, onClose }: ReportProps & { onClose: () => void }) {
  const { t } = useTranslation('common');
  const panel = useFocusTrap();
  const name = exportFileName(session, '');
  // Browsers name a saved report after the window.
  useEffect(() => {
    // The old title is read before it is overwritten, and it comes back on unmount or before a new
    // name is set.
    const { title } = document;
    document.title = name;
    return () => {
      document.title = title;
    };
  }, [name]);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the backdrop only adds a second way to close
    // biome-ignore lint/a11y/useKeyWithClickEvents: the close button is the keyboard's way
    <div
      className="fixed inset-0 z-50 flex items-end justify-center bg-black/60 sm:items-center sm:p-4"
      onClick={(event) => {
        // Clicks inside the panel bubble up to here with another target. Without the check, a tap
        // on the print button would close the report too.
        if (event.target === event.currentTarget) onClose();
      }}
    >
      <div ref={panel} className="card flex w-full max-w-lg flex-col gap-3 rounded-b-none p-4 sm:rounded-b-card sm:p-6">
        <h2 className="text-xl font-semibold">{t('export.pdfTitle')}</h2>
        <p className="break-words text-soft text-sm">
          {countedSteps(t, 'export.stepsFrom', { count: steps.length, process: session.prozess })}
        </p>
        <ExportChoice
          icon={IconPrinter}
          label={t('export.printLabel')}
          description={t('export.printDesc')}
          primary
          onClick={() => window.print()}
        />
        <button type="button" className="btn btn-plain self-center" onClick={onClose}>
          {t('export.close')}
        </button>
      </div>
      {createPortal(<Report session={session} steps={steps} />, document.body)}
    </div>
  );
}

/** The session's fields in their order, by the keys of their labels. */
const FACTS: Record<keyof SessionFields, string> = {
  prozess: 'process',
  aufnahmedatum: 'date',
  mitarbeiter: 'employee',
  coach: 'coach',
};

function Report({ session, steps }: ReportProps) {
  const { t } = useTranslation('common');
  const shown = shownSteps(steps, t);
  // The formatted day comes after the spread so that it replaces the stored one in the copy; the
  // session itself is not changed.
  const shownFields = { ...session, aufnahmedatum: formatDay(session.aufnahmedatum) };
  const facts: [string, string][] = entriesOf(FACTS).map(([field, label]) => [label, shownFields[field]]);
  // A target that is unset or 0 gets no row, and the same goes for the cycles per day.
  if (session.targetTaktTimeSec) facts.push(['targetTaktTime', `${formatRounded(session.targetTaktTimeSec, 3)} s`]);
  if (session.cyclesPerDay) facts.push(['cyclesPerDay', formatRounded(session.cyclesPerDay, 4)]);

  return (
    <div className="print-report">
      <h1>{t('export.reportTitle')}</h1>
      <table className="print-report-facts">
        <tbody>
          {facts.map(([key, value]) => (
            <tr key={key}>
              <th scope="row">{t(`export.${key}`)}</th>
              <td>{value}</td>
            </tr>
          ))}
        </tbody>
      </table>
      {tablesOf(shown, t).map((columns) => (
        <MeasurementTable key={columns[0]?.head} steps={shown} columns={columns} />
      ))}
      <footer>
        {t('export.footer')} · {formatDate(Date.now())}
      </footer>
    </div>
  );
}

/**
 * `cell` returns finished text, since its width is measured before it is drawn. A column without
 * `total`, such as the average, has no share in the totals row.
 */
interface Column {
  head: string;
  cell: (step: Step) => string;
  total?: string;
}

/**
 * A step whose count is 0 shows a dash in place of a figure.
 */
function statisticsColumn(head: string, figure: keyof StepStats): Column {
  const cell = (step: Step) => {
    const stats = stepStats(step);
    return stats.count > 0 ? formatSeconds(stats[figure]) : NOTHING;
  };
  return { head, cell };
}

/**
 * `cycle` counts from 0 and the heading from 1, so index 2 becomes Z3. A step with no lap at this
 * index shows a dash, while a lap of 0 ms is still formatted, because the lap is tested and not
 * its time. The total shows a dash when it is 0.
 */
function cycleColumn(steps: readonly Step[], cycle: number): Column {
  const total = cycleTotalAt(steps, cycle);
  const cell = ({ measurements }: Step) => {
    const lap = measurements[cycle];
    return lap ? formatSeconds(lap.deltaMs) : NOTHING;
  };
  return { head: `Z${cycle + 1}`, cell, total: total > 0 ? formatSeconds(total) : NOTHING };
}

/** The columns behind number and name, for one table each: what has no room beside the others goes below them. */
function tablesOf(steps: readonly Step[], t: TFunction): Column[][] {
  // The step with the most laps decides. The leading 0 keeps `Math.max` from returning -Infinity
  // when there are no steps.
  const cycles = Math.max(0, ...steps.map(({ measurements }) => measurements.length));
  const statistics = [
    statisticsColumn(t('export.avg'), 'avgMs'),
    statisticsColumn(t('export.min'), 'minMs'),
    statisticsColumn(t('export.max'), 'maxMs'),
    {
      head: t('export.category'),
      cell: ({ valueCategory }: Step) => (valueCategory ? t(`export.category_${valueCategory}`) : NOTHING),
    },
  ];
  // The number column stands in every table, so its width comes off the room that each new table
  // starts with.
  const beside = ROOM - widthOf({ head: t('export.nr'), cell: ({ nr }) => String(nr) }, steps);
  const tables: Column[][] = [];
  let room = 0;
  // Each cycle is a group of its own and may move to the next table alone; the four statistics are
  // one group and stay together. They come last and are there even without cycles, so there is at
  // least one table.
  for (const columns of [...Array.from({ length: cycles }, (_, cycle) => [cycleColumn(steps, cycle)]), statistics]) {
    const width = sum(columns.map((column) => widthOf(column, steps)));
    const table = width <= room ? tables.at(-1) : undefined;
    // The array of the group that opened the table is the table's own list, and later groups are
    // appended to it.
    if (table) table.push(...columns);
    else tables.push(columns);
    // With 600 pixels beside the names and cycles 250 wide, the first leaves 350 and the second
    // 100, so the third opens a new table and leaves 350 again. A group wider than the whole room
    // still gets a table, and the negative rest sends the next group to another.
    room = (table ? room : beside) - width;
  }
  return tables;
}

function widthOf({ head, cell, total = '' }: Column, steps: readonly Step[]): number {
  // Heading and total are measured in bold, the cells of the steps in normal weight. A missing
  // total counts as empty text.
  const bold = [head, total].map((text) => textWidth(text, TEXT_SIZE, BOLD));
  return Math.max(...bold, ...steps.map((step) => textWidth(cell(step), TEXT_SIZE))) + CELL_PADDING;
}

function MeasurementTable({ steps, columns }: { steps: Step[]; columns: Column[] }) {
  const { t } = useTranslation('common');
  // The empty array as default makes `flatMap` drop columns without a total, so a table of
  // statistics alone gets no totals row. Cycles come before the statistics, so one blank cell at
  // the end can span the rest: three cycles and four statistics give three totals and a blank over
  // four columns.
  const totals = columns.flatMap(({ total = [] }) => total);
  return (
    <table>
      <thead>
        <tr>
          <th>{t('export.nr')}</th>
          <th>{t('export.step')}</th>
          {columns.map(({ head }) => (
            <th key={head}>{head}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {steps.map((step) => (
          <tr key={step.id}>
            <td>{step.nr}</td>
            <td>{step.name}</td>
            {columns.map(({ head, cell }) => (
              <td key={head}>{cell(step)}</td>
            ))}
          </tr>
        ))}
        {totals.length > 0 && (
          <tr className="print-report-total">
            <td colSpan={2}>{t('export.cycleTotalRow')}</td>
            {columns.map(({ head, total }) => total && <td key={head}>{total}</td>)}
            {totals.length < columns.length && <td colSpan={columns.length - totals.length} />}
          </tr>
        )}
      </tbody>
    </table>
  );
}
