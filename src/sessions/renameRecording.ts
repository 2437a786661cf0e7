import { db } from '../db/schema';
import { updateSession } from '../db/sessions';
import { despiteLeaving } from '../lib/leaving';
import { withRecordingName } from './derive';

/** Names an archived recording. The names of the others stay as they are by now: another window may have given some. */
export function renameRecording(sessionId: number, recording: number, name: string): Promise<void> {
  return despiteLeaving(() =>
    db.transaction('rw', db.sessions, db.auditLog, async () => {
      const session = await db.sessions.get(sessionId);
      await updateSession(sessionId, { recordingNames: withRecordingName(session?.recordingNames, recording, name) });
    }),
  );
}
