import { onReturn } from '../lib/leaving';

/**
 * React calls itself for whatever is not drawn at once. Left to itself it does so by messages, and Safari and Firefox lose those
 * that are on their way as a page is left: back on it, a lap would be stored and never shown. So it gets another way before it
 * is loaded, on which the call is made again.
 */
export function keepDrawing(): void {
  const { port1, port2 } = new MessageChannel();
  const waiting: (() => void)[] = [];
  const call = () => port2.postMessage(null);
  port1.onmessage = () => waiting.shift()?.();
  onReturn(() => waiting.forEach(call));
  const setImmediate = (run: () => void) => {
    waiting.push(run);
    call();
  };
  Object.assign(globalThis, { setImmediate });
}
