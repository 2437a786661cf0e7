import { type ChangeEvent, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { AbsurdSizeError, type Excess } from '../exchange/excess';
import { ForeignFileError } from '../exchange/jsonFile';
import { importJsonFile } from '../exchange/mergeImport';
import { readsLikeFive } from '../i18n/countedSteps';
import { formatPercent, labelled } from '../i18n/format';
import { keptParts } from '../lib/keptParts';
import { answered } from '../lib/leaving';
import { loadOrReload, NotLoadedError } from '../lib/loadOrReload';
import { isNativeApp } from '../lib/native';
import { removeKey, TAB_KEYS } from '../lib/storage';
import { askConfirm } from '../ui/ask';
import { Spinner } from '../ui/Spinner';
import { type Notice, toastAfterReload, useToast } from '../ui/toasts';
import { useBusyAction } from '../ui/useBusyAction';

// Fetched when somebody asks for the first file.
const loadBackup = () => loadOrReload(TAB_KEYS.reloadedForPage, () => import('../exchange/backup'));
const loadWorkbookImport = () => loadOrReload(TAB_KEYS.reloadedForPage, () => import('../exchange/importWorkbook'));

/** Backup, restore and import of the whole database. */
export function DataActions() {
  const { t, i18n } = useTranslation(['session', 'common']);
  const { toast } = useToast();
  const navigate = useNavigate();
  const excessTexts = (excess: readonly Excess[]) =>
    excess.map(({ process, labelKey, count, limit }) =>
      labelled(process, `${t(labelKey)} ${count} ${count > limit ? '>' : '<'} ${limit}`),
    );
  /** What was done, and which sessions were too large for that, or for a page to show everything. */
  const success = (done: string, excess: readonly Excess[]): Notice => [[done, ...excessTexts(excess)].join('. '), 'success'];
  const [working, setWorking] = useState<'restore' | 'import'>();
  const [percent, setPercent] = useState(0);
  const onProgress = (share: number) => setPercent(Math.floor(share * 100));
  const withdrawFailure = useRef(() => {});
  const backup = useBusyAction(async () => {
    setPercent(0);
    const { exportBackup } = await loadBackup();
    await exportBackup(onProgress);
    // A browser shows its downloads itself.
    if (isNativeApp()) toast(t('common:notes.saved'), 'success');
  }, 'actions.backup');

  /** The failure's own message tells the user more than ours. */
  const work = async (kind: 'restore' | 'import', file: File, failure: string, action: () => Promise<unknown>) => {
    withdrawFailure.current();
    setWorking(kind);
    setPercent(0);
    // An update can take away what the work needs; the page then loads anew, without the chosen file.
    const unfinished: Notice = [`${failure} ${t('common:errorBoundary.retry')}`, 'error'];
    let isLeft = false;
    const tellUnfinished = () => {
      isLeft = toastAfterReload(...unfinished);
    };
    window.addEventListener('pagehide', tellUnfinished);
    try {
      // What the messages name belongs to other pages.
      await import('../i18n/furtherTexts').catch(() => {});
      await answered(action);
    } catch (error) {
      if (error instanceof NotLoadedError) error.allowReload();
      const ownMessage =
        error instanceof NotLoadedError ? t(`common:${error.remedy}`) : error instanceof Error ? error.message : String(error);
      const message = error instanceof AbsurdSizeError ? excessTexts(error.excess).join('. ') : ownMessage;
      // Elsewhere its German message says less than the name of the file.
      const reason = error instanceof ForeignFileError && i18n.language !== 'de' ? file.name : message;
      // Back on a page that was left, the failure's own message tells nothing. It is told here, and not at the next start.
      if (isLeft) removeKey(TAB_KEYS.notice);
      withdrawFailure.current = isLeft ? toast(...unfinished) : toast(`${failure} ${reason}`, 'error');
    } finally {
      window.removeEventListener('pagehide', tellUnfinished);
      setWorking(undefined);
    }
  };

  const restore = (file: File) => {
    if (!askConfirm(t('common:confirm.overwriteData'))) return;
    void work('restore', file, t('common:import.restoreFailed'), async () => {
      const { restoreBackup } = await loadBackup();
      const excess: Excess[] = [];
      const { sessions, steps, snapshots } = await restoreBackup(file, (one) => excess.push(one), onProgress);
      const done = [sessions, steps, snapshots].every((count) => readsLikeFive(count))
        ? t('home.restoreSuccess', { sessions, steps, snapshots })
        : labelled(
            t('common:actions.backup'),
            `${t('common:nav.sessions')} (${sessions}), ${t('dashboard.steps')} (${steps}), ${t('calculator:calc.scenarios')} (${snapshots})`,
          );
      const notice = success(done, excess);
      // Screens show what is stored now. What is kept beside the database is read anew, unless a clock would end with that.
      if (keptParts().length > 0) return toast(...notice);
      toastAfterReload(...notice);
      window.location.reload();
    });
  };

  const importFile = (file: File) =>
    void work('import', file, t('common:import.failed'), async () => {
      if (/\.json$/i.test(file.name)) {
        const excess: Excess[] = [];
        const count = await importJsonFile(file, (one) => excess.push(one));
        toast(...success(t('common:import.success', { count }), excess));
      } else {
        const { importExcelWorkbook } = await loadWorkbookImport();
        const excess: Excess[] = [];
        const translate = (key: string, options?: object) => t(`common:${key}`, { ...options });
        const sessionId = await importExcelWorkbook(file, translate, (one) => excess.push(one));
        navigate(`/session/${sessionId}`);
        if (excess.length > 0) toast(excessTexts(excess).join('. '), 'error');
      }
    });

  const isBusy = backup.busy || working !== undefined;
  const progress = (
    <>
      <Spinner size="sm" />
      {percent > 0 && <span className="tabular-nums">{formatPercent(percent)}</span>}
    </>
  );
  return (
    <div className="order-last -mx-2 flex w-full flex-wrap justify-between sm:order-none sm:mx-0 sm:w-auto">
      <button type="button" className="btn btn-plain px-2 sm:px-3" disabled={isBusy} onClick={() => void backup.run()}>
        {backup.busy && progress}
        {t('common:actions.backup')}
      </button>
      <FileButton accept=".json" disabled={isBusy} onFile={restore}>
        {working === 'restore' && progress}
        {t('common:actions.restore')}
      </FileButton>
      <FileButton accept=".xlsx,.xlsm,.xls,.csv,.json" disabled={isBusy} onFile={importFile}>
        {working === 'import' ? t('home.importing') : t('common:actions.import')}
      </FileButton>
    </div>
  );
}

interface FileButtonProps {
  accept: string;
  disabled: boolean;
  onFile: (file: File) => void;
  children: React.ReactNode;
}

/** A button that opens the platform's file chooser. */
function FileButton({ accept, disabled, onFile, children }: FileButtonProps) {
  const chooser = useRef<HTMLInputElement>(null);
  const choose = (event: ChangeEvent<HTMLInputElement>) => {
    const file = event.target.files?.[0];
    // Emptied, so that the same file can be chosen again.
    event.target.value = '';
    if (file) onFile(file);
  };
  return (
    <>
      <input ref={chooser} type="file" accept={accept} hidden onChange={choose} />
      <button type="button" className="btn btn-plain px-2 sm:px-3" disabled={disabled} onClick={() => chooser.current?.click()}>
        {children}
      </button>
    </>
  );
}
