import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { App } from './app/App';
import { registerOfflineWorker } from './app/offlineWorker';
import { DEMO_SEED } from './db/demoData';
import { seedDemoData } from './db/seedDemoData';
import { importSessionsJson } from './exchange/mergeImport';
import { initTranslations } from './i18n/setup';
import { seedDemoWorkflow } from './workflows/seedDemoWorkflow';
import './styles.css';

async function main() {
  registerOfflineWorker();
  // Without this the browser may clear the recordings when the device runs out of space. It may refuse.
  void navigator.storage?.persist?.().catch(() => {});
  void seedDemoData(DEMO_SEED, importSessionsJson, seedDemoWorkflow).catch(() => {});

  // Until the texts are there, the page's own first picture stands.
  await initTranslations();
  const root = document.getElementById('root');
  if (root)
    createRoot(root).render(
      <StrictMode>
        <App />
      </StrictMode>,
    );
}

void main();
