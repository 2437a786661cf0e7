import { isNativeApp } from '../lib/native';

/** Offers a finished file through the platform's share sheet; where there is none, or it is cancelled, as a download. */
export async function shareOrDownload(blob: Blob, fileName: string): Promise<void> {
  const name = safeFileName(fileName);
  if (!(await share(blob, name))) await download(blob, name);
}

/** In the native application, whose web view has no downloads, the file goes into the Documents folder. */
export async function download(blob: Blob, fileName: string): Promise<void> {
  if (isNativeApp()) {
    const { writeDocument } = await import('./nativeFiles');
    return writeDocument(fileName, blob);
  }
  const url = URL.createObjectURL(blob);
  const link = document.createElement('a');
  link.href = url;
  link.download = fileName;
  document.body.append(link);
  link.click();
  link.remove();
  // Some browsers begin to read the data only after the user has chosen a place for it.
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}

/** Resolves to whether the file was handed over. */
async function share(blob: Blob, fileName: string): Promise<boolean> {
  try {
    if (isNativeApp()) {
      const [{ writeForSharing }, { Share }] = await Promise.all([import('./nativeFiles'), import('@capacitor/share')]);
      await Share.share({ title: fileName, files: [await writeForSharing(fileName, blob)] });
      return true;
    }
    const shared = { files: [new File([blob], fileName, { type: blob.type })], title: fileName };
    if (!navigator.canShare?.(shared)) return false;
    await navigator.share(shared);
    return true;
  } catch {
    return false;
  }
}

/** Without the characters that some file system refuses. */
function safeFileName(name: string): string {
  return name.replace(/[\\/:*?"<>|\p{Cc}]/gu, '_');
}
