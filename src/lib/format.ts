/**
 * Rounds to a number of decimals, halves upward, by the digits a person reads: 1.005 becomes 1.01, although its binary
 * form lies just below. Of those only 15 count, because a computation leaves noise behind them: 335 × 0.03 gives
 * 10.049999999999999.
 */
export function roundTo(value: number, decimals: number): number {
  if (!Number.isFinite(value) || Math.abs(value) >= 1e15) return value;
  const [digits, exponent = '0'] = value.toPrecision(15).split('e');
  const shifted = Number(`${digits}e${Number(exponent) + decimals}`);
  return Number(`${Math.round(shifted)}e${-decimals}`);
}

/** A number with exactly this many decimals and a decimal point, rounded as `roundTo` does. */
export function fixed(value: number, decimals: number): string {
  return roundTo(value, decimals).toFixed(decimals);
}

/** 1500 → "1.50s" */
export function formatSeconds(ms: number): string {
  return `${fixed(ms / 1000, 2)}s`;
}

/** 65432 → "01:05.43"; hundredths are cut, not rounded. */
export function formatStopwatch(ms: number): string {
  const seconds = Math.floor(ms / 1000);
  const hundredths = Math.floor((ms % 1000) / 10);
  return `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}.${twoDigits(hundredths)}`;
}

export function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
