import { db } from '../db/schema';
import { autosaveManager } from '../exchange/autosaveManager';

let autosaveHooksRegistered = false;

interface Owned {
  sessionId?: number;
}

function schedule({ sessionId }: Owned): void {
  if (sessionId) autosaveManager.scheduleAutosave(sessionId);
}

/**
 * Lets what is written to a session's records schedule the saving of that session to its folder; of what is deleted from
 * them only a step does. The hooks return nothing: a value returned by one would change the record or its key.
 */
export function registerAutosaveHooks(): void {
  if (autosaveHooksRegistered) return;
  autosaveHooksRegistered = true;

  for (const table of [db.steps, db.mudaTags, db.reflections, db.sessionNotes]) {
    table.hook('creating', (_key, record: Owned) => schedule(record));
    table.hook('updating', (_changes, _key, before: Owned) => schedule(before));
  }
  db.steps.hook('deleting', (_key, record: Owned) => schedule(record));
  db.sessions.hook('updating', (_changes, id) => {
    autosaveManager.scheduleAutosave(id);
  });
}
