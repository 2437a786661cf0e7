import 'fake-indexeddb/auto';
import { afterEach } from 'vitest';

// A page left standing would go on drawing when its window is gone, which fails whatever test runs then.
if (typeof window !== 'undefined') {
  // This window lays nothing out.
  Element.prototype.scrollIntoView = () => {};
  window.matchMedia ??= () => new EventTarget() as MediaQueryList;
  const { cleanup } = await import('@testing-library/react');
  const afterDrawing = setImmediate;
  afterEach(async () => {
    cleanup();
    await new Promise((done) => afterDrawing(done));
  });
}
