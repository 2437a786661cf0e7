type Run = () => void;

/** Loaded with the first file of the page, it hears of such an event before all others. */
function follow(event: 'pagehide' | 'pageshow') {
  const runs = new Set<Run>();
  const hear = ({ persisted }: PageTransitionEvent) => {
    // Not those that come with what is done now.
    if (persisted) for (const run of [...runs]) run();
  };
  globalThis.addEventListener?.(event, hear, { capture: true });
  return (run: Run): Run => {
    runs.add(run);
    return () => void runs.delete(run);
  };
}

/** Runs when the page is left and the browser keeps it as it is for "Back", until the returned function is called. */
export const onLeave = follow('pagehide');
/** The same when somebody has come back to it. */
export const onReturn = follow('pageshow');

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

/** Answers that come after all are there sooner. */
const ANSWER_MS = 500;

/** What the work comes to. It fails where it was under way as the page was left, and Firefox has forgotten its answer. */
export function answered<T>(work: () => Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const forget = onReturn(() => setTimeout(reject, ANSWER_MS, new Error('The page was left')));
    void work().then(resolve, reject).then(forget);
  });
}

/** Does once more, in this way or another, what failed or answered false because the page was left meanwhile. */
export async function despiteLeaving<T>(work: () => Promise<T>, again = work): Promise<T> {
  const before = returns;
  const wasLeft = () => back.then(() => returns > before);
  try {
    const answer = await answered(work);
    if (answer !== false || !(await wasLeft())) return answer;
  } catch (error) {
    if (!(await wasLeft())) throw error;
  }
  return despiteLeaving(again);
}
