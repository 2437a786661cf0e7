import { keepDrawing } from './app/keepDrawing';
import { showSplashScreen } from './app/splashScreen';

/** Stands in the page itself, since this file can fail, too. */
declare const startWatch: import('../scripts/watchStart.mjs').StartWatch;

keepDrawing();
// The first file of the page. It is small, so that the splash screen's time runs while all the others are on their way.
const application = import('./app/start').then(({ prepareApplication }) => {
  startWatch.arrive();
  return prepareApplication();
});
void showSplashScreen(application);
application.then(startWatch.end, () => startWatch.again());
