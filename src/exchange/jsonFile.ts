import { isRecord } from '../db/recordShape';

/** What every JSON file of the application has: session exports, autosave files and backups. */
export interface SessionBundle extends Record<string, unknown> {
  version: unknown;
  sessions: unknown[];
  steps: unknown[];
}

export function isSessionBundle(value: unknown): value is SessionBundle {
  return isRecord(value) && Boolean(value.version) && Array.isArray(value.sessions) && Array.isArray(value.steps);
}

export async function readJsonFile(file: Blob): Promise<unknown> {
  const text = await file.text();
  try {
    return JSON.parse(text);
  } catch {
    throw new Error('Ungültiges JSON-Format');
  }
}
