/** Longer than a page that is busy needs for a frame. A hidden one draws none at all. */
const MAX_WAIT_MS = 1000;

/** Resolves once the browser has drawn what changed by now. */
export function drawn(): Promise<void> {
  return new Promise((resolve) => {
    setTimeout(resolve, MAX_WAIT_MS);
    requestAnimationFrame(() => setTimeout(resolve));
  });
}
