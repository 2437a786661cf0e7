import 'fake-indexeddb/auto';
import { afterEach, vi } from 'vitest';

/** On a busy machine a moment may take this long. */
const PATIENCE_MS = 20_000;

const { waitFor } = vi;
vi.waitFor = (check, options = PATIENCE_MS) => waitFor(check, options);

// A page left standing would go on drawing when its window is gone, which fails whatever test runs then.
if (typeof window !== 'undefined') {
  // This window lays nothing out.
  Element.prototype.scrollIntoView = () => {};
  window.scrollTo = () => {};
  window.matchMedia ??= () => new EventTarget() as MediaQueryList;
  // Where a test loads no texts, a page shows their names.
  const [{ createInstance }, { initReactI18next }] = await Promise.all([import('i18next'), import('react-i18next')]);
  await createInstance().use(initReactI18next).init({ resources: {}, nsSeparator: false, keySeparator: false });

  const { cleanup, configure } = await import('@testing-library/react');
  configure({ asyncUtilTimeout: PATIENCE_MS });
  const afterDrawing = setImmediate;
  afterEach(async () => {
    cleanup();
    await new Promise((done) => afterDrawing(done));
  });
}
