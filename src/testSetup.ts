import 'fake-indexeddb/auto';
import { afterEach } from 'vitest';

// A page left standing would go on drawing when its window is gone, which fails whatever test runs then.
if (typeof window !== 'undefined') {
  const { cleanup } = await import('@testing-library/react');
  const afterDrawing = setImmediate;
  afterEach(async () => {
    cleanup();
    await new Promise((done) => afterDrawing(done));
  });
}
