import { answered } from './leaving';

/**
 * Runs tasks one after the other, in the order in which they came. A failed one doesn't hold up the next, nor does one that
 * was under way as the page was left: it fails, too, or is done again where `run` is `despiteLeaving`. One that has to wait for
 * nobody begins within the call: a lap is asked to be stored before the next step is drawn.
 */
export function createQueue() {
  let last: Promise<unknown> | undefined;
  return function inOrder<T>(task: () => Promise<T>, run: (task: () => Promise<T>) => Promise<T> = answered): Promise<T> {
    const result = last ? last.then(() => run(task)) : run(task);
    const end = result
      .catch(() => {})
      .then(() => {
        if (last === end) last = undefined;
      });
    last = end;
    return result;
  };
}
