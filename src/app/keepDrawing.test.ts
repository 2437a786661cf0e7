// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { keepDrawing } from './keepDrawing';

test('a call that got lost as the page was left is made when somebody comes back, and each one once', () => {
  const port1 = { onmessage: () => {} };
  let isLeft = false;
  class LossyChannel {
    port1 = port1;
    port2 = { postMessage: () => isLeft || port1.onmessage() };
  }
  vi.stubGlobal('MessageChannel', LossyChannel);
  vi.stubGlobal('setImmediate', undefined);
  keepDrawing();

  const drawn: string[] = [];
  setImmediate(() => drawn.push('before'));
  isLeft = true;
  setImmediate(() => drawn.push('leaving'));
  expect(drawn).toEqual(['before']);
  isLeft = false;
  window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  port1.onmessage();
  expect(drawn).toEqual(['before', 'leaving']);
});
