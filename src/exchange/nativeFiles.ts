import { Directory, Filesystem } from '@capacitor/filesystem';

const FOLDER = 'Quorvanta';

/** A multiple of three, so that the base64 texts of the pieces follow each other without padding. */
const PIECE_BYTES = 3 * 2 ** 20;

/** Puts the file into the application's folder under Documents; an older file of that name stays until the new one is whole. */
export async function writeDocument(fileName: string, blob: Blob): Promise<void> {
  const path = `${FOLDER}/${fileName}`;
  await writePieces(`${path}.part`, Directory.Documents, blob);
  await Filesystem.rename({ from: `${path}.part`, to: path, directory: Directory.Documents });
}

const NO_SUCH_FILE = 'OS-PLUG-FILE-0008';

/** A file in the application's folder under Documents, or null when there is none. */
export async function readDocument(fileName: string): Promise<Blob | null> {
  try {
    const { data } = await Filesystem.readFile({ path: `${FOLDER}/${fileName}`, directory: Directory.Documents });
    return typeof data === 'string' ? new Blob([Uint8Array.from(atob(data), (byte) => byte.charCodeAt(0))]) : data;
  } catch (error) {
    if ((error as { code?: string }).code === NO_SUCH_FILE) return null;
    throw error;
  }
}

/** The address of a temporary copy, for other applications to read. */
export async function writeForSharing(fileName: string, blob: Blob): Promise<string> {
  await writePieces(fileName, Directory.Cache, blob);
  return (await Filesystem.getUri({ path: fileName, directory: Directory.Cache })).uri;
}

async function writePieces(path: string, directory: Directory, blob: Blob): Promise<void> {
  await Filesystem.writeFile({ path, directory, data: await toBase64(blob.slice(0, PIECE_BYTES)), recursive: true });
  for (let start = PIECE_BYTES; start < blob.size; start += PIECE_BYTES)
    await Filesystem.appendFile({ path, directory, data: await toBase64(blob.slice(start, start + PIECE_BYTES)) });
}

function toBase64(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).replace(/^[^,]*,/, ''));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}
