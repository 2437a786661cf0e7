/** Whether this is the native application. Its shell says so before any script of the page runs. */
export function isNativeApp(): boolean {
  const { Capacitor } = globalThis as { Capacitor?: { isNativePlatform: () => boolean } };
  return Capacitor?.isNativePlatform() ?? false;
}
