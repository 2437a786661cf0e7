import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import { localDateKey, utcDay } from '../lib/dates';
import { STORAGE_KEYS, writeJson } from '../lib/storage';
import { readSheetRows, type SheetRows } from './cells';
import { decodeCsv, parseCsv } from './csv';
import type { Translate } from './labels';
import { CALCULATOR_SHEET_NAMES, readCalculatorRows } from './sheets/calculator';
import { COACHING_SHEET_NAMES, readCoachingRows } from './sheets/coaching';
import { readSession, readStepRows } from './sheets/measurement';
import { MUDA_SHEET_NAMES, readMudaRows } from './sheets/muda';
import { readValueStreamRows, VALUE_STREAM_SHEET_NAMES } from './sheets/valueStream';
import { keepUnsavedCalculation } from './unsavedCalculation';
import { readWorkbook } from './workbookFile';

export const IMPORT_MAX_FILE_BYTES = 5 * 1024 * 1024;

const SUB_SHEET_NAMES = [...MUDA_SHEET_NAMES, ...COACHING_SHEET_NAMES, ...CALCULATOR_SHEET_NAMES, ...VALUE_STREAM_SHEET_NAMES];

/** Makes a new session of a workbook or comma-separated file, with all that its sheets hold; gives the session's id. */
export async function importExcelWorkbook(file: File, translate: Translate = (key) => key): Promise<number> {
  const refuse = (key: string, values?: Record<string, unknown>) => new Error(translate(`importErrors.${key}`, values));
  if (file.size > IMPORT_MAX_FILE_BYTES) throw refuse('fileTooLarge', { maxMB: 5 });
  const workbook = await readSheetsOf(file).catch(() => {
    throw refuse('cannotReadExcel');
  });
  const [rows] = workbook.values();
  if (!rows) throw refuse('noSheets');
  if (rows.length < 5) throw refuse('tooFewRows');

  const now = Date.now();
  const day = utcDay();
  const stamps = { createdAt: now, updatedAt: now };
  const session = { ...readSession(rows, localDateKey(), file.name.replace(/\.\w+$/, '')), ...stamps };
  const steps = readStepRows(rows);
  const reflections = readCoachingRows(readSheetRows(workbook, COACHING_SHEET_NAMES), now);
  const calcState = readCalculatorRows(readSheetRows(workbook, CALCULATOR_SHEET_NAMES));
  const blocks = readValueStreamRows(readSheetRows(workbook, VALUE_STREAM_SHEET_NAMES), now);
  // A table of another layout: its session would stand there empty, as if the import had worked.
  if (steps.length + reflections.length === 0 && !calcState && !blocks) throw refuse('cannotReadExcel');

  const tables = [
    db.sessions,
    db.steps,
    db.mudaTags,
    db.reflections,
    db.calcSnapshots,
    db.workflows,
    db.flowBlocks,
    db.flowEdges,
  ];
  const sessionId = await db.transaction('rw', tables, async () => {
    const id = await db.sessions.add(session);
    const stepIds = await db.steps.bulkAdd(
      steps.map((step) => ({ ...step, sessionId: id })),
      { allKeys: true },
    );
    const stored = steps.map(({ nr, name }, i) => ({ id: stepIds[i] as number, nr, name }));
    const tags = readMudaRows(readSheetRows(workbook, MUDA_SHEET_NAMES), stored);
    await db.mudaTags.bulkAdd(tags.map((tag) => ({ ...tag, sessionId: id })));
    await db.reflections.bulkAdd(reflections.map((reflection) => ({ ...reflection, sessionId: id })));
    if (calcState) {
      // The imported state takes the place of the working one.
      await keepUnsavedCalculation();
      await db.calcSnapshots.add({ name: `Import ${day}`, state: { ...calcState, linkedSessionId: id }, ...stamps });
    }
    if (blocks) {
      const workflowId = await db.workflows.add({ name: `Import ${day}`, description: '', ...stamps });
      const ids = await db.flowBlocks.bulkAdd(
        blocks.map((block) => ({ ...block, workflowId })),
        { allKeys: true },
      );
      await db.flowEdges.bulkAdd(
        ids.slice(1).map((targetBlockId, i) => ({
          workflowId,
          sourceBlockId: ids[i] as number,
          targetBlockId: targetBlockId as number,
          createdAt: now,
        })),
      );
    }
    return id;
  });

  if (calcState) writeJson(STORAGE_KEYS.calcState, { ...calcState, linkedSessionId: sessionId });
  const done = { operation: 'excel-import', fileName: file.name, stepsImported: steps.length };
  await logAudit('session', sessionId, 'create', null, done);
  return sessionId;
}

async function readSheetsOf(file: File): Promise<SheetRows> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  const isText = /\.csv$/i.test(file.name) && !bytes.subarray(0, 1000).includes(0);
  return isText ? new Map([['', parseCsv(decodeCsv(bytes))]]) : readWorkbook(bytes, SUB_SHEET_NAMES);
}
