/** The two colours of each cycle, from and to; cycle i wears entry i modulo their number. */
export const CYCLE_GRADIENTS: readonly (readonly [string, string])[] = [
  ['var(--color-cyan-500)', 'var(--color-blue-600)'],
  ['var(--color-violet-500)', 'var(--color-purple-600)'],
  ['var(--color-amber-500)', 'var(--color-orange-600)'],
  ['var(--color-emerald-500)', 'var(--color-green-600)'],
  ['var(--color-rose-500)', 'var(--color-pink-600)'],
  ['var(--color-sky-500)', 'var(--color-indigo-600)'],
  ['var(--color-lime-500)', 'var(--color-teal-600)'],
  ['var(--color-fuchsia-500)', 'var(--color-red-600)'],
  ['var(--color-yellow-400)', 'var(--color-amber-600)'],
  ['var(--color-teal-400)', 'var(--color-cyan-600)'],
];

function gradient(cycleIndex: number, direction: string): string {
  const [from, to] = CYCLE_GRADIENTS[cycleIndex % CYCLE_GRADIENTS.length] as readonly [string, string];
  return `linear-gradient(${direction}, ${from}, ${to})`;
}

/** Background of the tap area: from the top left to the bottom right. */
export function surfaceGradient(cycleIndex: number): string {
  return gradient(cycleIndex, 'to bottom right');
}

/** Background of the dot before a cycle's number: from left to right. */
export function dotGradient(cycleIndex: number): string {
  return gradient(cycleIndex, 'to right');
}
