import { isRecord } from '../db/recordShape';
import { db } from '../db/schema';
import type { Session } from '../db/types';
import { despiteLeaving } from '../lib/leaving';
import { isNativeApp } from '../lib/native';
import { readJson, STORAGE_KEYS, writeJson } from '../lib/storage';
import { type AutosaveFolder, isWritable, lookInto, PERMISSION_DENIED, readFromFolder, writeToFolder } from './autosaveTargets';
import { bundleFields, readStoredSession } from './bundle';
import { isSessionBundle, readJsonFile } from './jsonFile';

export const AUTOSAVE_DEBOUNCE_MS = 1500;

export interface AutosaveStatus {
  state: 'idle' | 'saving' | 'saved' | 'error';
  lastSavedAt?: number;
  error?: string;
}

const IDLE: AutosaveStatus = { state: 'idle' };

/** Keeps a copy of every session as a file outside the database, written when its changes come to rest. */
export class AutosaveManager {
  private readonly timers = new Map<number, ReturnType<typeof setTimeout>>();
  private readonly writing = new Set<number>();
  private readonly listeners = new Set<() => void>();
  /** By session id: the name under which this run has written the session before, good until a restore replaces it. */
  private readonly fileNames = new Map<number, { fileName: string; arrivedAt: number }>();
  private statuses: ReadonlyMap<number, AutosaveStatus> = new Map();

  scheduleAutosave(sessionId: number): void {
    clearTimeout(this.timers.get(sessionId));
    const save = () => {
      this.timers.delete(sessionId);
      void this.executeAutosave(sessionId);
    };
    this.timers.set(sessionId, setTimeout(save, AUTOSAVE_DEBOUNCE_MS));
  }

  /** Never rejects. What comes while the session's file is being written is written after it. */
  async executeAutosave(sessionId: number): Promise<void> {
    if (this.writing.has(sessionId)) return this.scheduleAutosave(sessionId);
    this.writing.add(sessionId);
    try {
      await despiteLeaving(() => this.save(sessionId));
    } catch (error) {
      this.setError(sessionId, error);
    } finally {
      this.writing.delete(sessionId);
    }
  }

  private async save(sessionId: number): Promise<void> {
    if (!(await this.isConfigured(sessionId))) return;
    const stored = await readStoredSession(sessionId);
    if (!stored) return;
    this.setStatus(sessionId, { state: 'saving' });
    const { session, steps, attachments } = stored;
    const savedAt = new Date().toISOString();
    const head = { version: 2, autosave: true, sessionId, savedAt };
    const text = JSON.stringify({ ...head, ...bundleFields(session, steps, attachments) }, null, 2);
    if (isNativeApp()) {
      const { readDocument } = await import('./nativeFiles');
      await this.writeNative(await this.fileNameFor(session, readDocument), text);
    } else {
      const folder = await this.writableFolder(sessionId);
      if (!folder) return this.setStatus(sessionId, IDLE);
      const fileName = await this.fileNameFor(session, (name) => readFromFolder(folder, name));
      await this.writeBrowser(sessionId, fileName, text);
    }
    writeJson(STORAGE_KEYS.autosaves, { ...readSaveTimes(), [sessionId]: savedAt });
    this.setStatus(sessionId, { state: 'saved', lastSavedAt: Date.now() });
  }

  async writeNative(fileName: string, text: string): Promise<void> {
    const { writeDocument } = await import('./nativeFiles');
    await writeDocument(fileName, new Blob([text]));
  }

  async writeBrowser(sessionId: number, fileName: string, text: string): Promise<void> {
    const folder = await this.writableFolder(sessionId);
    if (folder) await writeToFolder(folder, fileName, text);
  }

  /** The session's folder, or null when it has none; one that refuses to be written to is forgotten. */
  private async writableFolder(sessionId: number): Promise<AutosaveFolder | null> {
    const folder = await this.getDirectoryHandle(sessionId);
    if (!folder || (await isWritable(folder))) return folder;
    await db.autosaveHandles.delete(sessionId);
    throw new Error(PERMISSION_DENIED);
  }

  /** A file that is not this session's own copy is one that somebody may need: the session is written beside it. */
  private async fileNameFor(session: Session, read: (fileName: string) => Promise<Blob | null>): Promise<string> {
    const arrivedAt = (await db.sessionArrivals.get(session.id))?.arrivedAt ?? 0;
    const known = this.fileNames.get(session.id);
    if (known?.arrivedAt === arrivedAt) return known.fileName;
    const usual = `Quorvanta_Session_${session.id}_autosave.json`;
    const free = await read(usual).then(
      (existing) => !existing || isOwnCopy(existing, session, arrivedAt),
      () => false,
    );
    const origin = arrivedAt ? `${session.createdAt}_${arrivedAt}` : session.createdAt;
    const fileName = free ? usual : `Quorvanta_Session_${session.id}_${origin}_autosave.json`;
    this.fileNames.set(session.id, { fileName, arrivedAt });
    return fileName;
  }

  /** Tells of a folder that nothing could be saved to before anything has to be. Never rejects. */
  async checkFolder(sessionId: number): Promise<void> {
    try {
      const folder = await despiteLeaving(() => this.getDirectoryHandle(sessionId));
      if (folder) await lookInto(folder);
    } catch (error) {
      if (this.getStatus(sessionId) === IDLE) this.setError(sessionId, error);
    }
  }

  async setDirectoryHandle(sessionId: number, handle: AutosaveFolder): Promise<void> {
    await db.autosaveHandles.put({ sessionId, handle });
    this.fileNames.delete(sessionId);
  }

  async getDirectoryHandle(sessionId: number): Promise<AutosaveFolder | null> {
    return ((await db.autosaveHandles.get(sessionId))?.handle as AutosaveFolder | undefined) ?? null;
  }

  async isConfigured(sessionId: number): Promise<boolean> {
    return isNativeApp() || (await this.getDirectoryHandle(sessionId)) !== null;
  }

  getStatus(sessionId: number): AutosaveStatus {
    return this.statuses.get(sessionId) ?? IDLE;
  }

  setStatus(sessionId: number, status: AutosaveStatus): void {
    this.statuses = new Map(this.statuses).set(sessionId, status);
    this.notify();
  }

  subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };

  getSnapshot = (): ReadonlyMap<number, AutosaveStatus> => this.statuses;

  private setError(sessionId: number, error: unknown): void {
    const message = error instanceof Error ? error.message : 'Unknown error';
    console.warn(`[Autosave] Failed for session ${sessionId}:`, message);
    this.setStatus(sessionId, { state: 'error', error: message });
  }

  notify(): void {
    for (const listener of this.listeners) listener();
  }
}

/** By session id: the `savedAt` of the copy that this device wrote last. */
function readSaveTimes(): Record<string, unknown> {
  const times = readJson(STORAGE_KEYS.autosaves);
  return isRecord(times) ? times : {};
}

/**
 * Numbers of sessions begin anew on every device and after a loss of the database, where even the creation times of the
 * demo come back; a restored session may be older than its file, and live on other devices that save to the same folder.
 * So the copy of a session that came from a file is its own only when this device saved it, and since the session came.
 */
async function isOwnCopy(file: Blob, session: Session, arrivedAt: number): Promise<boolean> {
  const content = await readJsonFile(file).catch(() => null);
  if (!isSessionBundle(content)) return false;
  const [saved] = content.sessions as Partial<Session>[];
  if (saved?.createdAt !== session.createdAt) return false;
  return arrivedAt === 0 || (Date.parse(String(content.savedAt)) >= arrivedAt && content.savedAt === readSaveTimes()[session.id]);
}

/** The one manager, fed by the database hooks and shown on the session page. */
export const autosaveManager = new AutosaveManager();
