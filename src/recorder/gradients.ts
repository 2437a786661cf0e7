/** The two colours of each cycle, from and to; cycle i wears entry i modulo their number. */
const CYCLE_GRADIENTS: readonly (readonly [string, string])[] = [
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

const DONE_GRADIENT = ['var(--color-emerald-600)', 'var(--color-green-700)'] as const;

/** The bright cycles, by their place in the table: near-black words reach a contrast of 4.5 on them, white ones don't. */
const DARK_WORDS: ReadonlySet<number> = new Set([2, 3, 6, 8, 9]);

/** Brings white words to a contrast of 4.5 where a gradient begins too bright for them. */
const VEIL = 'linear-gradient(to bottom right, rgb(0 0 0 / 0.4), rgb(0 0 0 / 0.05))';

interface SurfaceLook {
  background: string;
  color: string;
}

function veiled([from, to]: readonly [string, string]): SurfaceLook {
  return { background: `${VEIL}, linear-gradient(to bottom right, ${from}, ${to})`, color: '#fff' };
}

/** The tap area in its cycle's gradient, with words that stay legible in sunlight. */
export function cycleLook(cycleIndex: number): SurfaceLook {
  const entry = cycleIndex % CYCLE_GRADIENTS.length;
  const gradient = CYCLE_GRADIENTS[entry] ?? DONE_GRADIENT;
  if (!DARK_WORDS.has(entry)) return veiled(gradient);
  return { background: `linear-gradient(to bottom right, ${gradient.join(', ')})`, color: '#0c1220' };
}

export const DONE_LOOK = veiled(DONE_GRADIENT);

/** Background of the dot before a cycle's number. */
export function dotGradient(cycleIndex: number): string {
  return `linear-gradient(to right, ${CYCLE_GRADIENTS[cycleIndex % CYCLE_GRADIENTS.length]?.join(', ')})`;
}
