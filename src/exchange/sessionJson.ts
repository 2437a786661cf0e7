import { logAudit } from '../db/audit';
import { MAX_SHOWN_STEPS } from '../db/recordShape';
import type { Session, Step } from '../db/types';
import { bundleFields, exportFileName, readAllSteps, readAttachments } from './bundle';
import { shareOrDownload } from './deliver';

/** Hands the session with everything that belongs to it to the user as a JSON file. */
export async function exportSessionJson(session: Session, shownSteps: readonly Step[]): Promise<void> {
  const steps = shownSteps.length < MAX_SHOWN_STEPS ? shownSteps : await readAllSteps(session.id);
  const file = {
    version: 2,
    exportedAt: new Date().toISOString(),
    ...bundleFields(session, steps, await readAttachments(session.id)),
  };
  const blob = new Blob([JSON.stringify(file, null, 2)], { type: 'application/json' });
  await shareOrDownload(blob, exportFileName(session, '.json'));
  await logAudit('session', session.id, 'update', null, { operation: 'export-json', stepsExported: steps.length });
}
