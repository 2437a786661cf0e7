import { loadOrReload } from '../lib/loadOrReload';
import { TAB_KEYS } from '../lib/storage';
import type { Sheet, SheetRows } from './cells';

export type SpreadsheetTask = { sheets: readonly Sheet[] } | { file: Uint8Array<ArrayBuffer>; names: readonly string[] };
export type SpreadsheetAnswer = { result: ArrayBuffer | SheetRows } | { error: string };

const TIME_LIMIT_MS = 20_000;

export async function writeWorkbook(sheets: readonly Sheet[]): Promise<Blob> {
  const bytes = (await inWorker({ sheets })) as ArrayBuffer;
  return new Blob([bytes], { type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' });
}

/** The first sheet and the named ones of a workbook; empty when it has none. */
export async function readWorkbook(file: Uint8Array<ArrayBuffer>, names: readonly string[]): Promise<SheetRows> {
  return (await inWorker({ file, names })) as SheetRows;
}

/** A worker that loads the spreadsheet library before its task comes. */
let waiting: Promise<Worker> | undefined;

function startWorker(): Promise<Worker> {
  const worker = new Worker(new URL('./spreadsheet.worker.ts', import.meta.url), { type: 'module' });
  return new Promise((resolve, reject) => {
    // It says when it runs. What fails before that is the loading, and not the fault of any file.
    worker.onmessage = () => resolve(worker);
    worker.onerror = reject;
    setTimeout(reject, TIME_LIMIT_MS);
  });
}

function takeWorker(): Promise<Worker> {
  const worker = waiting ?? startWorker();
  waiting = undefined;
  return worker;
}

/** Readies a worker for the next workbook; the returned function sends it away if none was wanted. */
export function expectWorkbook(): () => void {
  const starting = startWorker();
  const dismiss = () => {
    if (waiting !== starting) return;
    waiting = undefined;
    starting.then(
      (worker) => worker.terminate(),
      () => {},
    );
  };
  waiting = starting;
  starting.catch(dismiss);
  return dismiss;
}

/** A worker of its own for each task, so that a file that keeps it busy can be stopped without harm. */
async function inWorker(task: SpreadsheetTask): Promise<ArrayBuffer | SheetRows> {
  const worker = await loadOrReload(TAB_KEYS.reloadedForWorkbook, takeWorker);
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    const answer = await new Promise<SpreadsheetAnswer>((resolve, reject) => {
      timer = setTimeout(() => reject(new Error('The workbook takes too long')), TIME_LIMIT_MS);
      worker.onmessage = ({ data }) => resolve(data);
      worker.onerror = ({ message }) => reject(new Error(message));
      worker.postMessage(task);
    });
    if ('error' in answer) throw new Error(answer.error);
    return answer.result;
  } finally {
    clearTimeout(timer);
    worker.terminate();
  }
}
