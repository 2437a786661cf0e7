import { IconPrinter } from '@tabler/icons-react';
import type { TFunction } from 'i18next';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import type { Session, SessionFields, Step } from '../db/types';
import { cycleTotalAt, type StepStats, stepStats } from '../figures/steps';
import { countedSteps } from '../i18n/countedSteps';
import { formatDate, formatDay, formatRounded, formatSeconds } from '../i18n/format';
import { entriesOf } from '../lib/records';
import { shownSteps } from '../recorder/stepNames';
import { useFocusTrap } from '../ui/useFocusTrap';
import { ExportChoice } from './ExportChoice';
import './printReport.css';

const NOTHING = '—';

/** More than these beside each other don't fit on a sheet of paper. */
const CYCLES_PER_TABLE = 8;

/** A table of more steps begins where it stands; a shorter one is kept on one sheet. */
const STEPS_PER_SHEET = 30;

interface ReportProps {
  session: Session;
  steps: Step[];
}

/** Stands over the export dialog. What is printed lies beside the page, so that the page can be hidden as a whole. */
export function PrintReport({ session, steps, onClose }: ReportProps & { onClose: () => void }) {
  const { t } = useTranslation('common');
  const panel = useFocusTrap();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the backdrop only adds a second way to close
    // biome-ignore lint/a11y/useKeyWithClickEvents: the close button is the keyboard's way
    <div
      className="fixed inset-0 z-50 flex items-end justify-center bg-black/60 sm:items-center sm:p-4"
      onClick={(event) => {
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
  const shownFields = { ...session, aufnahmedatum: formatDay(session.aufnahmedatum) };
  const facts: [string, string][] = entriesOf(FACTS).map(([field, label]) => [label, shownFields[field]]);
  if (session.targetTaktTimeSec) facts.push(['targetTaktTime', `${formatRounded(session.targetTaktTimeSec, 3)} s`]);
  if (session.cyclesPerDay) facts.push(['cyclesPerDay', formatRounded(session.cyclesPerDay, 0)]);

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
      {cycleGroups(steps).map((cycles, i, groups) => (
        <MeasurementTable key={cycles[0] ?? 0} steps={shown} cycles={cycles} withStatistics={i === groups.length - 1} />
      ))}
      <footer>
        {t('export.footer')} · {formatDate(Date.now())}
      </footer>
    </div>
  );
}

function time(figure: keyof StepStats): (step: Step) => string {
  return (step) => {
    const stats = stepStats(step);
    return stats.count > 0 ? formatSeconds(stats[figure]) : NOTHING;
  };
}

/** What is said of a step behind its cycles. */
const STATISTICS: readonly { label: string; cell: (step: Step, t: TFunction) => string }[] = [
  { label: 'avg', cell: time('avgMs') },
  { label: 'min', cell: time('minMs') },
  { label: 'max', cell: time('maxMs') },
  { label: 'category', cell: ({ valueCategory }, t) => (valueCategory ? t(`export.category_${valueCategory}`) : NOTHING) },
];

function MeasurementTable({ steps, cycles, withStatistics }: { steps: Step[]; cycles: number[]; withStatistics: boolean }) {
  const { t } = useTranslation('common');
  const statistics = withStatistics ? STATISTICS : [];
  return (
    <table className={steps.length > STEPS_PER_SHEET ? 'print-report-long' : ''}>
      <thead>
        <tr>
          <th>{t('export.nr')}</th>
          <th>{t('export.step')}</th>
          {cycles.map((cycle) => (
            <th key={cycle}>Z{cycle + 1}</th>
          ))}
          {statistics.map(({ label }) => (
            <th key={label}>{t(`export.${label}`)}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {steps.map((step) => (
          <tr key={step.id}>
            <td>{step.nr}</td>
            <td>{step.name}</td>
            {cycles.map((cycle) => {
              const lap = step.measurements[cycle];
              return <td key={cycle}>{lap ? formatSeconds(lap.deltaMs) : NOTHING}</td>;
            })}
            {statistics.map(({ label, cell }) => (
              <td key={label}>{cell(step, t)}</td>
            ))}
          </tr>
        ))}
        <tr className="print-report-total">
          <td colSpan={2}>{t('export.cycleTotalRow')}</td>
          {cycles.map((cycle) => {
            const total = cycleTotalAt(steps, cycle);
            return <td key={cycle}>{total > 0 ? formatSeconds(total) : NOTHING}</td>;
          })}
          {statistics.length > 0 && <td colSpan={statistics.length} />}
        </tr>
      </tbody>
    </table>
  );
}

/** The cycles of all steps in groups for one table each; one empty group where nothing has a slot. */
function cycleGroups(steps: readonly Step[]): number[][] {
  const cycles = Array.from({ length: Math.max(0, ...steps.map(({ measurements }) => measurements.length)) }, (_, i) => i);
  const groups = Array.from({ length: Math.max(1, Math.ceil(cycles.length / CYCLES_PER_TABLE)) });
  return groups.map((_, i) => cycles.slice(i * CYCLES_PER_TABLE, (i + 1) * CYCLES_PER_TABLE));
}
