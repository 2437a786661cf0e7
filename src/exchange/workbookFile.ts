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
let waiting: Worker | undefined;

function startWorker(): Worker {
  return new Worker(new URL('./spreadsheet.worker.ts', import.meta.url), { type: 'module' });
}

/** Readies a worker for the next workbook; the returned function sends it away if none was wanted. */
export function expectWorkbook(): () => void {
  const worker = startWorker();
  const dismiss = () => {
    if (waiting !== worker) return;
    waiting = undefined;
    worker.terminate();
  };
  waiting = worker;
  worker.onerror = dismiss;
  return dismiss;
}

/** A worker of its own for each task, so that a file that keeps it busy can be stopped without harm. */
async function inWorker(task: SpreadsheetTask): Promise<ArrayBuffer | SheetRows> {
  const worker = waiting ?? startWorker();
  waiting = undefined;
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
