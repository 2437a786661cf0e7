import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { recoverMarkNotes } from './analysis/wasteMarks';
import { App } from './app/App';
import { holdSecondHalves } from './app/doubleTap';
import { registerOfflineWorker } from './app/offlineWorker';
import { seedDemoData } from './app/seedDemoData';
import { followTranslator } from './app/translatedPage';
import { loadFurtherParts } from './app/useFurtherParts';
import { DEMO_SEED } from './db/demoData';
import { initTranslations } from './i18n/setup';
import { recoverStepNames } from './sessions/stepOperations';
import { recoverLaps } from './sessions/writer';
import { closeLayersOnBack } from './ui/layers';
import './styles.css';

const { BASE_URL } = import.meta.env;

async function main() {
  // In a sub-folder the offline copy answers for its address with the last slash alone.
  if (`${window.location.pathname}/` === BASE_URL) window.history.replaceState(null, '', BASE_URL + window.location.search);
  registerOfflineWorker();
  holdSecondHalves();
  followTranslator();
  closeLayersOnBack();
  // Without this the browser may clear the recordings when the device runs out of space. It may refuse.
  void navigator.storage?.persist?.().catch(() => {});
  void seedDemoData(DEMO_SEED).catch(() => {});

  // The last page may have been closed sooner than its laps and texts were stored.
  void recoverLaps().catch(() => {});
  void recoverStepNames();
  void recoverMarkNotes();

  // Until the texts are there, the page's own first picture stands.
  await initTranslations();
  // Any other page than the first one needs them as soon as the splash screen is gone.
  if (window.location.pathname !== BASE_URL) void loadFurtherParts().catch(() => {});
  const root = document.getElementById('root');
  if (root)
    createRoot(root).render(
      <StrictMode>
        <App />
      </StrictMode>,
    );
}

void main();
