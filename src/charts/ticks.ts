import { roundTo } from '../lib/format';

/** A value scale from `bottom` over `range` upward. It holds every value, also one beyond the outermost tick. */
export interface Scale {
  ticks: number[];
  bottom: number;
  range: number;
}

/** Round values from 0 to about `max`, in steps of 1, 2, 5 or 10 times a power of ten. */
export function niceTicks(max: number, count = 5): number[] {
  // Ticks keep three decimals; what lies far below them could also make the steps vanish.
  if (!(max > 1e-6) || !Number.isFinite(max)) return [0];
  const raw = max / count;
  const magnitude = 10 ** Math.floor(Math.log10(raw));
  const ratio = raw / magnitude;
  const step = magnitude * (ratio <= 1.5 ? 1 : ratio <= 3 ? 2 : ratio <= 7 ? 5 : 10);
  const ticks: number[] = [];
  for (let tick = 0; tick <= max + step / 2; tick += step) ticks.push(roundTo(tick, 3));
  return ticks;
}

/** The scale of these values: from 0, or from below it when one is negative. The two halves may have different steps. */
export function valueScale(values: readonly number[]): Scale {
  const lowest = values.reduce((a, b) => Math.min(a, b), 0);
  const highest = values.reduce((a, b) => Math.max(a, b), 0);
  const below = niceTicks(-lowest).slice(1).reverse();
  // On a very small scale neighbours round to the same value.
  const ticks = [...new Set([...below.map((tick) => -tick), ...niceTicks(highest)])];
  const bottom = Math.min(ticks[0] ?? 0, lowest);
  return { ticks, bottom, range: Math.max(ticks.at(-1) ?? 0, highest) - bottom || 1 };
}

/** The ticks whose texts have room: from 0 outward, those at least this far from the last one written. */
export function writtenTicks(ticks: readonly number[], distance: number): ReadonlySet<number> {
  const written = new Set([0]);
  for (const half of [ticks.filter((tick) => tick > 0), ticks.filter((tick) => tick < 0).reverse()]) {
    let last = 0;
    for (const tick of half) {
      if (Math.abs(tick - last) < distance) continue;
      written.add(tick);
      last = tick;
    }
  }
  return written;
}
