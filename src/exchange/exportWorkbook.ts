/*
 * Turns a session into a workbook or a semicolon-separated file, hands that to the user and then
 * writes an audit entry. Both ways share the naming of the steps, the delivery and the log; the
 * workbook adds what the database holds beside the steps. The session and its steps come from the
 * caller and are taken as given, while attachments and value stream blocks are read by the
 * session's id.
 */
import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import type { FlowBlock, Session, Step } from '../db/types';
import { exportFileName, readAttachments } from './bundle';
import type { Sheet } from './cells';
import { toCsv } from './csv';
import { shareOrDownload } from './deliver';
import type { Translate } from './labels';
import { buildCalculatorSheet } from './sheets/calculator';
import { buildCoachingSheet } from './sheets/coaching';
import { buildMeasurementSheet, measurementRows, withNames } from './sheets/measurement';
import { buildMudaSheet } from './sheets/muda';
import { buildValueStreamSheet } from './sheets/valueStream';
import { writeWorkbook } from './workbookFile';

/** Hands the session with everything that belongs to it to the user as a workbook. */
export async function exportSessionWorkbook(session: Session, steps: readonly Step[], translate?: Translate): Promise<void> {
  const workbook = await writeWorkbook(await buildSheets(session, steps, translate));
  await shareOrDownload(workbook, exportFileName(session, '.xlsx'));
  // The entry comes last, so an export whose building or delivery throws leaves none.
  await logExport(session, 'export-xlsx', steps);
}

export async function exportSessionCsv(session: Session, steps: readonly Step[], translate?: Translate): Promise<void> {
  const text = toCsv(measurementRows(session, withNames(steps, translate), translate));
  await shareOrDownload(new Blob([text], { type: 'text/csv;charset=utf-8' }), exportFileName(session, '.csv'));
  await logExport(session, 'export-csv', steps);
}

/** The measurements, then a sheet for each further kind of record that the session has. */
export async function buildSheets(session: Session, steps: readonly Step[], translate?: Translate): Promise<Sheet[]> {
  const named = withNames(steps, translate);
  const { mudaTags, reflections, calcSnapshots } = await readAttachments(session.id);
  const blocks = await readValueStreamBlocks(session.id);
  // Only the first scenario gets a sheet; without one, scenario is undefined and the sheet is left
  // out.
  const [scenario] = calcSnapshots;
  return [
    buildMeasurementSheet(session, named, translate),
    ...(mudaTags.length > 0 ? [buildMudaSheet(mudaTags, named, translate)] : []),
    ...(reflections.length > 0 ? [buildCoachingSheet(reflections, translate)] : []),
    ...(scenario ? [buildCalculatorSheet(scenario, translate)] : []),
    ...(blocks.length > 0 ? [buildValueStreamSheet(blocks, translate)] : []),
  ];
}

/** All blocks of the value streams in which a block shows this session. */
function readValueStreamBlocks(sessionId: number): Promise<FlowBlock[]> {
  // One read transaction keeps both rounds of queries on the same state. Two linked blocks of
  // stream 4 give [4, 4], which the Set reduces to [4], so that stream is written once.
  return db.transaction('r', db.flowBlocks, async () => {
    const linked = await db.flowBlocks.where({ linkedSessionId: sessionId }).sortBy('id');
    const workflowIds = [...new Set(linked.map(({ workflowId }) => workflowId))];
    const streams = await Promise.all(workflowIds.map((workflowId) => db.flowBlocks.where({ workflowId }).sortBy('id')));
    return streams.flat();
  });
}

async function logExport(session: Session, operation: string, steps: readonly Step[]): Promise<void> {
  await logAudit('session', session.id, 'update', null, { operation, stepsExported: steps.length });
}
