import { recoverMarkNotes } from '../analysis/wasteMarks';
import { recoverSessionChanges } from '../db/sessions';
import { recoverStepNames } from '../sessions/stepOperations';
import { recoverLaps } from '../sessions/writer';

/** Stores the laps and texts that the last page was closed too soon for. */
export function recoverUnstored(): void {
  void recoverLaps().catch(() => {});
  void recoverStepNames();
  void recoverMarkNotes();
  void recoverSessionChanges();
}
