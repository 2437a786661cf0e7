/** The parts of the browser's folder access that its type library lacks. */
type Permission = (descriptor: { mode: 'readwrite' }) => Promise<PermissionState>;
export type AutosaveFolder = FileSystemDirectoryHandle & { queryPermission: Permission; requestPermission: Permission };
type FolderPicker = (options: { mode: 'readwrite' }) => Promise<AutosaveFolder>;

export function folderPicker(): FolderPicker | undefined {
  return (window as { showDirectoryPicker?: FolderPicker }).showDirectoryPicker?.bind(window);
}

const ACCESS = { mode: 'readwrite' } as const;

/** What a save fails with that may not write to its folder. */
export const PERMISSION_DENIED = 'Permission denied';

/** Resolves to whether the folder may be written to. Asking needs a recent tap; without one the question itself fails. */
export async function isWritable(folder: AutosaveFolder): Promise<boolean> {
  return (await folder.queryPermission(ACCESS)) === 'granted' || (await folder.requestPermission(ACCESS)) === 'granted';
}

/** Whether the browser wants to ask again before it lets the page write there, as it may after every start. */
export async function isLocked(folder: AutosaveFolder): Promise<boolean> {
  return (await folder.queryPermission(ACCESS)) !== 'granted';
}

/** Fails where nothing could be saved: the folder is gone, or locked. */
export async function lookInto(folder: AutosaveFolder): Promise<void> {
  if (await isLocked(folder)) throw new Error(PERMISSION_DENIED);
  await folder.keys().next();
}

/** The file of that name, or null when there is none. */
export async function readFromFolder(folder: AutosaveFolder, fileName: string): Promise<Blob | null> {
  try {
    return await (await folder.getFileHandle(fileName)).getFile();
  } catch (error) {
    if (error instanceof DOMException && error.name === 'NotFoundError') return null;
    throw error;
  }
}

/** The old content stays until the new one is whole. */
export async function writeToFolder(folder: AutosaveFolder, fileName: string, text: string): Promise<void> {
  const file = await folder.getFileHandle(fileName, { create: true });
  const stream = await file.createWritable();
  await stream.write(text);
  await stream.close();
}
