import { App as appPlugin } from '@capacitor/app';

/** Lets the device's back button step through the pages and leave the application from the first one. Returns the end of it. */
export function followBackButton(): () => void {
  const subscription = appPlugin.addListener('backButton', ({ canGoBack }) => {
    if (canGoBack) window.history.back();
    else void appPlugin.exitApp();
  });
  // The subscription may arrive after its end was asked for.
  return () => void subscription.then((handle) => handle.remove()).catch(() => {});
}
