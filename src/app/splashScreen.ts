import { onReturn } from '../lib/leaving';

const SPLASH_HOLD_MS = 2200;
const SPLASH_FADE_MS = 600;

const after = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/**
 * Makes a splash screen of the picture that the page begins with, and shows the application when its time is up. Where
 * that arrives later, the picture stands until then. A page that is left before it stands begins anew for whoever comes back:
 * Firefox forgets the files that were on their way.
 */
export async function showSplashScreen(application: Promise<() => void>): Promise<void> {
  const stay = onReturn(() => window.location.reload());
  const picture = document.getElementById('pre-splash');
  document.documentElement.classList.remove('splash');
  const end = after(SPLASH_HOLD_MS + SPLASH_FADE_MS);
  await Promise.all([application, after(SPLASH_HOLD_MS)]);
  if (picture) {
    picture.style.transition = `opacity ${SPLASH_FADE_MS}ms ease`;
    picture.style.opacity = '0';
  }
  await end;
  const show = await application;
  show();
  stay();
  picture?.remove();
}
