import { keepDrawing } from './app/keepDrawing';
import { showSplashScreen } from './app/splashScreen';

keepDrawing();
// The first file of the page. It is small, so that the splash screen's time runs while all the others are on their way.
void showSplashScreen(import('./app/start').then(({ prepareApplication }) => prepareApplication()));
