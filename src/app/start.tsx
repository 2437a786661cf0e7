import { StrictMode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { restoreStorage } from '../db/storageCopy';
import { awaitExampleTexts, initTranslations } from '../i18n/setup';
import { atMost } from '../lib/atMost';
import { despiteLeaving } from '../lib/leaving';
import { readText, STORAGE_KEYS } from '../lib/storage';
import { closeLayersOnBack } from '../ui/layers';
import { App } from './App';
import { holdSecondHalves } from './doubleTap';
import { seedDemoData } from './seedDemoData';
import { followTranslator } from './translatedPage';
import { awaitFurtherParts } from './useFurtherParts';
import '../styles.css';

const { BASE_URL } = import.meta.env;

/** For this long the first picture waits for the database, so that no page is drawn without its data first. */
const PATIENCE_MS = 2000;

/** Does behind the splash screen what can be done there. Resolves to what shows the application. */
export async function prepareApplication(): Promise<() => void> {
  // Chromium takes whatever a server answers with for styles.
  if (!getComputedStyle(document.documentElement).getPropertyValue('--primary')) throw new Error('The styles are missing');
  // In a sub-folder the offline copy answers for its address with the last slash alone.
  if (`${window.location.pathname}/` === BASE_URL) window.history.replaceState(null, '', BASE_URL + window.location.search);
  holdSecondHalves();
  followTranslator();
  closeLayersOnBack();
  // Without this the browser may clear the recordings when the device runs out of space. It may refuse.
  void navigator.storage?.persist?.().catch(() => {});

  // Before anything is read from the key-value store.
  await atMost(PATIENCE_MS, restoreStorage());
  await initTranslations();
  const seeded = awaitExampleTexts()
    .then(() => despiteLeaving(seedDemoData))
    .catch(() => {});
  // The home page stands without them, once the tutorial was seen.
  if (window.location.pathname !== BASE_URL || !readText(STORAGE_KEYS.onboarded)) void awaitFurtherParts().catch(() => {});
  await atMost(PATIENCE_MS, seeded);

  const root = createRoot(document.getElementById('root') as HTMLElement);
  const draw = (isShown: boolean) =>
    root.render(
      <StrictMode>
        <App isShown={isShown} />
      </StrictMode>,
    );
  draw(false);
  return () => flushSync(() => draw(true));
}
