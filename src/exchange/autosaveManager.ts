import { Capacitor } from '@capacitor/core';
import { db } from '../db/schema';
import type { Session } from '../db/types';
import { type AutosaveFolder, isWritable, readFromFolder, writeToFolder } from './autosaveTargets';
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
  /** By session id: the name under which this run has written the session before. */
  private readonly fileNames = new Map<number, string>();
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
      await this.save(sessionId);
    } catch (error) {
      const message = error instanceof Error ? error.message : 'Unknown error';
      console.warn(`[Autosave] Failed for session ${sessionId}:`, message);
      this.setStatus(sessionId, { state: 'error', error: message });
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
    const head = { version: 2, autosave: true, sessionId, savedAt: new Date().toISOString() };
    const text = JSON.stringify({ ...head, ...bundleFields(session, steps, attachments) }, null, 2);
    await (Capacitor.isNativePlatform() ? this.writeNative(session, text) : this.writeBrowser(session, text));
    this.setStatus(sessionId, { state: 'saved', lastSavedAt: Date.now() });
  }

  async writeNative(session: Session, text: string): Promise<void> {
    const { readDocument, writeDocument } = await import('./nativeFiles');
    await writeDocument(await this.fileNameFor(session, readDocument), new Blob([text]));
  }

  async writeBrowser(session: Session, text: string): Promise<void> {
    const folder = await this.getDirectoryHandle(session.id);
    if (!folder) return;
    if (!(await isWritable(folder))) {
      await db.autosaveHandles.delete(session.id);
      throw new Error('Permission denied');
    }
    await writeToFolder(folder, await this.fileNameFor(session, (name) => readFromFolder(folder, name)), text);
  }

  /**
   * Numbers of sessions begin anew on every device and after a loss of the database. A file that another session
   * of this number has left is a copy somebody may need: this one is written beside it.
   */
  private async fileNameFor(session: Session, read: (fileName: string) => Promise<Blob | null>): Promise<string> {
    const known = this.fileNames.get(session.id);
    if (known) return known;
    const usual = `Quorvanta_Session_${session.id}_autosave.json`;
    const free = await read(usual).then(
      (existing) => !existing || isCopyOf(existing, session),
      () => false,
    );
    const fileName = free ? usual : `Quorvanta_Session_${session.id}_${session.createdAt}_autosave.json`;
    this.fileNames.set(session.id, fileName);
    return fileName;
  }

  async setDirectoryHandle(sessionId: number, handle: AutosaveFolder): Promise<void> {
    await db.autosaveHandles.put({ sessionId, handle });
    this.fileNames.delete(sessionId);
  }

  async getDirectoryHandle(sessionId: number): Promise<AutosaveFolder | null> {
    return ((await db.autosaveHandles.get(sessionId))?.handle as AutosaveFolder | undefined) ?? null;
  }

  async isConfigured(sessionId: number): Promise<boolean> {
    return Capacitor.isNativePlatform() || (await this.getDirectoryHandle(sessionId)) !== null;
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

  notify(): void {
    for (const listener of this.listeners) listener();
  }
}

async function isCopyOf(file: Blob, session: Session): Promise<boolean> {
  const content = await readJsonFile(file).catch(() => null);
  const [saved] = isSessionBundle(content) ? (content.sessions as Partial<Session>[]) : [];
  return saved?.createdAt === session.createdAt;
}

/** The one manager, fed by the database hooks and shown on the session page. */
export const autosaveManager = new AutosaveManager();
