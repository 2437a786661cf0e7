import { useEffect, useSyncExternalStore } from 'react';
import { useDbQuery } from '../db/live';
import { isNativeApp } from '../lib/native';
import { autosaveManager } from './autosaveManager';
import { folderPicker, isLocked, isWritable } from './autosaveTargets';

/** The autosave of one session: how it stands, and the choice of its folder. */
export function useAutosave(sessionId: number) {
  const isMobile = isNativeApp();
  useSyncExternalStore(autosaveManager.subscribe, autosaveManager.getSnapshot);
  const configured = useDbQuery(() => autosaveManager.isConfigured(sessionId).catch(() => isMobile), [sessionId], isMobile);

  useEffect(() => void autosaveManager.checkFolder(sessionId), [sessionId]);

  /** The session's folder where the browser only has to be allowed again to write there. */
  async function unlockFolder() {
    const folder = await autosaveManager.getDirectoryHandle(sessionId);
    return folder && (await isLocked(folder)) && (await isWritable(folder)) ? folder : undefined;
  }

  /** Resolves to whether the session has a destination now. */
  async function pickDirectory(): Promise<boolean> {
    if (isMobile) return true;
    try {
      const folder = (await unlockFolder()) ?? (await folderPicker()?.({ mode: 'readwrite' }));
      if (!folder) return false;
      await autosaveManager.setDirectoryHandle(sessionId, folder);
      autosaveManager.scheduleAutosave(sessionId);
      return true;
    } catch {
      return false;
    }
  }

  return {
    status: autosaveManager.getStatus(sessionId),
    configured,
    pickDirectory,
    isSupported: isMobile || folderPicker() !== undefined,
    isMobile,
  };
}
