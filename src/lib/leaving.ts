/** Runs when the page is left and the browser keeps it as it is for "Back", before anything else hears of that. */
export function onLeave(run: () => void): void {
  globalThis.addEventListener?.('pagehide', ({ persisted }) => persisted && run(), { capture: true });
}

/** The same when somebody has come back to it, until the returned function is called. */
export function onReturn(run: () => void): () => void {
  const hear = ({ persisted }: PageTransitionEvent) => persisted && run();
  globalThis.addEventListener?.('pageshow', hear, { capture: true });
  return () => removeEventListener('pageshow', hear, { capture: true });
}

let returns = 0;
let back = Promise.resolve();
let comeBack = () => {};

onLeave(() => {
  back = new Promise((resolve) => {
    comeBack = resolve;
  });
});
onReturn(() => {
  returns++;
  // Behind all that hear of it: the database has to be open again.
  setTimeout(comeBack);
});

/** Does once more, in this way or another, what failed or answered false because the page was left meanwhile. */
export async function despiteLeaving<T>(work: () => Promise<T>, again = work): Promise<T> {
  const before = returns;
  const wasLeft = () => back.then(() => returns > before);
  try {
    const answer = await work();
    if (answer !== false || !(await wasLeft())) return answer;
  } catch (error) {
    if (!(await wasLeft())) throw error;
  }
  return despiteLeaving(again);
}
