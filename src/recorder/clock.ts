/** Two clocks drift apart by less on their own. */
const DRIFT_MS = 100;

/** How far the clock on the wall is ahead of the page's. */
const wallLead = () => Date.now() - performance.now();

let leadWhenLeft = wallLead();
let missedMs = 0;

// The page's clock stands still while the device sleeps. A clock on the wall that was set back tells nothing.
globalThis.document?.addEventListener('visibilitychange', () => {
  const sleptMs = wallLead() - leadWhenLeft;
  if (!document.hidden && sleptMs > DRIFT_MS) missedMs += sleptMs;
  leadWhenLeft = wallLead();
});

/** The monotonic clock of all stopwatches, now or at a reading of the page's clock. It goes on while the device sleeps. */
export function readClock(pageClock = performance.now()): number {
  return pageClock + missedMs;
}
