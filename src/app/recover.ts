import { recoverMarkNotes } from '../analysis/wasteMarks';
import { recoverSessionChanges } from '../db/sessions';
import { onReturn } from '../lib/leaving';
import { recoverStepNames } from '../sessions/stepOperations';
import { recoverLaps } from '../sessions/writer';

/** Stores the laps and texts that the last page was closed too soon for, now and whenever somebody comes back to this one. */
export function recoverUnstored(): void {
  recover();
  onReturn(() => {
    recover();
    // No page hears of what changed in the key-value store while it was left: any of it may have.
    window.dispatchEvent(new StorageEvent('storage'));
  });
}

function recover(): void {
  void recoverLaps().catch(() => {});
  void recoverStepNames();
  void recoverMarkNotes();
  void recoverSessionChanges();
}
