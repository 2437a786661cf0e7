/*
 * Offers a session in three file formats and as a printed report. A file choice goes through
 * `useBusyAction`, which is given the entry of `FILES` and calls its writer with the session, its
 * steps and a translator; the dialog closes once `run` yields a truthy result. The report choice
 * only sets `reportOpen`, which mounts `PrintReport` inside the dialog and makes the choices
 * beneath it inert until the report is closed.
 */
import { IconDownload, IconFileCode, IconFileText, IconPrinter } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Session, Step } from '../db/types';
import { countedSteps } from '../i18n/countedSteps';
import { Dialog } from '../ui/Dialog';
import { onFirstTap } from '../ui/onFirstTap';
import { useBusyAction } from '../ui/useBusyAction';
import { ExportChoice } from './ExportChoice';
import { exportSessionCsv, exportSessionWorkbook } from './exportWorkbook';
import type { Translate } from './labels';
import { PrintReport } from './PrintReport';
import { exportSessionJson } from './sessionJson';
import { expectWorkbook } from './workbookFile';

/**
 * `kind` also builds the translation keys, so 'csv' needs `export.csvLabel` and `export.csvDesc`.
 * The entries are created once, which lets the dialog compare them by identity.
 */
const FILES = [
  { kind: 'excel', icon: IconDownload, write: exportSessionWorkbook },
  { kind: 'csv', icon: IconFileText, write: exportSessionCsv },
  { kind: 'json', icon: IconFileCode, write: exportSessionJson },
] as const;

/** Hands a session out as workbook, comma-separated text, JSON or printed report. */
export function ExportDialog({ session, steps, onClose }: { session: Session; steps: Step[]; onClose: () => void }) {
  const { t } = useTranslation('common');
  const translate: Translate = (key, options) => t(key, { ...options });
  // The last chosen file stays here after its export has ended, so it marks a running one only
  // together with `busy`.
  const [running, setRunning] = useState<(typeof FILES)[number] | null>(null);
  const [reportOpen, setReportOpen] = useState(false);
  // Given as the effect itself, so what it returns is the cleanup that React runs on unmount.
  useEffect(expectWorkbook, []);
  const { run, busy } = useBusyAction(async (file: (typeof FILES)[number]) => {
    setRunning(file);
    await file.write(session, steps, translate);
  }, 'export.title');

  return (
    <Dialog label={t('export.title')} onClose={onClose}>
      <div className="flex flex-col gap-3" inert={reportOpen}>
        <h2 className="text-xl font-semibold">{t('export.title')}</h2>
        <p className="break-words text-soft text-sm">
          {countedSteps(t, 'export.stepsFrom', { count: steps.length, process: session.prozess })}
        </p>
        {FILES.map((file) => (
          <ExportChoice
            key={file.kind}
            icon={file.icon}
            label={t(`export.${file.kind}Label`)}
            description={t(`export.${file.kind}Desc`)}
            primary={file.kind === 'excel'}
            disabled={busy}
            running={busy && running === file}
            onClick={async () => {
              // On a falsy result the dialog stays open, and another format can be chosen.
              if (await run(file)) onClose();
            }}
          />
        ))}
        <ExportChoice
          icon={IconPrinter}
          label={t('export.pdfLabel')}
          description={t('export.pdfDesc')}
          onClick={() => setReportOpen(true)}
        />
        <button type="button" className="btn btn-plain self-center" onClick={onFirstTap(onClose)}>
          {t('export.cancel')}
        </button>
      </div>
      {reportOpen && <PrintReport session={session} steps={steps} onClose={() => setReportOpen(false)} />}
    </Dialog>
  );
}
