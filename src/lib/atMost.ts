/** Resolves when the work is done or has failed, or when the time is up: some requests are never answered. */
export async function atMost(ms: number, work: Promise<unknown>): Promise<void> {
  await Promise.race([work.catch(() => {}), new Promise((resolve) => setTimeout(resolve, ms))]);
}
