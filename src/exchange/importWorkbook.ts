/*
 * Turns a workbook or comma-separated file into one new session. The file is read into plain rows
 * first, and the sheet readers make records of them; unsuited input is refused before the first
 * write to the database. One transaction then stores the records, with the new session and step
 * ids linking them. The tags are read only inside it, because they need the ids of the stored
 * steps. The working calculator state, the audit entry and the reports of left-out figures follow
 * after the commit.
 */
import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import { localDateKey, utcDay } from '../lib/dates';
import { loadOrReload, NotLoadedError } from '../lib/loadOrReload';
import { STORAGE_KEYS, TAB_KEYS, writeJson } from '../lib/storage';
import type { SheetRows } from './cells';
import type { LeaveOut } from './columns';
import { decodeCsv, parseCsv } from './csv';
import type { Excess } from './excess';
import type { Translate } from './labels';
import { readCalculatorRows } from './sheets/calculator';
import { readCoachingRows } from './sheets/coaching';
import { readSession, readStepRows } from './sheets/measurement';
import { readMudaRows } from './sheets/muda';
import { readValueStreamRows } from './sheets/valueStream';
import { keepUnsavedCalculation } from './unsavedCalculation';
import { furtherSheetNames, furtherSheets, meaningIn, type SheetTexts } from './words';
import { readWorkbook } from './workbookFile';

const IMPORT_MAX_FILE_BYTES = 5 * 1024 * 1024;

/**
 * Makes a new session of a workbook or comma-separated file, with all that its sheets hold; gives the session's id. Figures
 * that no field would take are left out, of each kind one is told.
 */
export async function importExcelWorkbook(
  file: File,
  translate: Translate = (key) => key,
  onExcess: (excess: Excess) => void = () => {},
): Promise<number> {
  // Only builds the error. The callers throw it themselves, so that the compiler knows `rows` to
  // be present after its check.
  const refuse = (key: string, values?: Record<string, unknown>) => new Error(translate(`importErrors.${key}`, values));
  // Checked before any byte is read. Exactly 5,242,880 bytes still pass, one more is refused.
  if (file.size > IMPORT_MAX_FILE_BYTES) throw refuse('fileTooLarge', { maxMB: 5 });
  // A NotLoadedError says nothing about the file: the texts could not be loaded, and its own
  // remedy is told.
  const { workbook, languages } = await readWithTexts(file).catch((error) => {
    throw error instanceof NotLoadedError ? new Error(translate(error.remedy)) : refuse('cannotReadExcel');
  });
  const [rows] = workbook.values();
  if (!rows) throw refuse('noSheets');
  if (rows.length < 5) throw refuse('tooFewRows');

  const meaning = meaningIn(workbook, languages);
  const sheets = furtherSheets(workbook, meaning);
  const leftOut = new Map<string, Omit<Excess, 'process'>>();
  // Keyed by label, so a later column of the same label replaces the earlier report. The limit
  // told is the one that was passed: with a range of 0 to 100, a count of 500 gives 100 and a
  // count of -3 gives 0.
  const leaveOut: LeaveOut = (labelKey, count, { min, max }) =>
    leftOut.set(labelKey, { labelKey, count, limit: count > max ? max : min });
  const now = Date.now();
  const day = utcDay();
  const stamps = { createdAt: now, updatedAt: now };
  // Only the last extension is cut off: "line.v2.xlsx" gives "line.v2". The stamps are spread last
  // and win over fields of the same name.
  const session = { ...readSession(rows, localDateKey(), file.name.replace(/\.\w+$/, ''), meaning, leaveOut), ...stamps };
  const steps = readStepRows(rows, meaning, leaveOut);
  const reflections = readCoachingRows(sheets.get('sheetCoaching'), now, meaning, leaveOut);
  const calcState = readCalculatorRows(sheets.get('sheetCalculator'), meaning);
  const blocks = readValueStreamRows(sheets.get('sheetValueStream'), now, meaning, leaveOut);
  // A table of another layout: its session would stand there empty, as if the import had worked.
  if (steps.length + reflections.length === 0 && !calcState && !blocks) throw refuse('cannotReadExcel');

  // Dexie refuses access to a table that the transaction does not name, so a table used inside
  // must be listed here.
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
    // With allKeys the ids come back in the order of the steps; without it only the last one
    // would.
    const stepIds = await db.steps.bulkAdd(
      steps.map((step) => ({ ...step, sessionId: id })),
      { allKeys: true },
    );
    const stored = steps.map(({ nr, name }, i) => ({ id: stepIds[i] as number, nr, name }));
    const tags = readMudaRows(sheets.get('sheetMuda'), stored, meaning);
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
      // Joins the blocks into a chain in sheet order. Since slice(1) shifts the targets by one
      // place, ids[i] is the predecessor: ids 7, 8, 9 give 7 to 8 and 8 to 9. A single block gives
      // no edge.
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

  // This storage is outside the transaction and would not be rolled back, so it is written only
  // once the session is stored.
  if (calcState) writeJson(STORAGE_KEYS.calcState, { ...calcState, linkedSessionId: sessionId });
  const done = { operation: 'excel-import', fileName: file.name, stepsImported: steps.length };
  await logAudit('session', sessionId, 'create', null, done);
  for (const one of leftOut.values()) onExcess({ process: session.prozess, ...one });
  return sessionId;
}

async function readWithTexts(file: File): Promise<{ workbook: SheetRows; languages: readonly SheetTexts[] }> {
  const { SHEET_TEXTS: languages } = await loadOrReload(TAB_KEYS.reloadedForSheetTexts, () => import('../i18n/sheetTexts'));
  const bytes = new Uint8Array(await file.arrayBuffer());
  // The name alone does not decide: a zero byte among the first 1000 sends the file to the
  // workbook reader.
  const isText = /\.csv$/i.test(file.name) && !bytes.subarray(0, 1000).includes(0);
  const workbook = isText ? new Map([['', parseCsv(decodeCsv(bytes))]]) : await readWorkbook(bytes, furtherSheetNames(languages));
  return { workbook, languages };
}
