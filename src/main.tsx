import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { App } from './app/App';
import { DEMO_SEED } from './db/demoData';
import { seedDemoData } from './db/seedDemoData';
import { importSessionsJson } from './exchange/mergeImport';
import { initTranslations } from './i18n/setup';
import { seedDemoWorkflow } from './workflows/seedDemoWorkflow';
import './styles.css';

async function main() {
  await initTranslations();
  void seedDemoData(DEMO_SEED, importSessionsJson, seedDemoWorkflow).catch(() => {});
  const root = document.getElementById('root');
  if (root)
    createRoot(root).render(
      <StrictMode>
        <App />
      </StrictMode>,
    );
}

void main();
