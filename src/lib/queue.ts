/**
 * Runs tasks one after the other, in the order in which they came. A failed one doesn't hold up the next. One that has to
 * wait for nobody begins within the call: a lap is asked to be stored before the next step is drawn.
 */
export function createQueue() {
  let last: Promise<unknown> | undefined;
  return function inOrder<T>(task: () => Promise<T>): Promise<T> {
    const result = last ? last.then(task) : task();
    const end = result
      .catch(() => {})
      .then(() => {
        if (last === end) last = undefined;
      });
    last = end;
    return result;
  };
}
