import { App as appPlugin } from '@capacitor/app';

/** Lets the device's back button step through the pages and leave the application from the first one. */
export function followBackButton(): void {
  void appPlugin.addListener('backButton', ({ canGoBack }) => {
    if (canGoBack) window.history.back();
    else void appPlugin.exitApp();
  });
}
