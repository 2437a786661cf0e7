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

export function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}

/** The value within the range; what is not a finite number gives the lower bound. */
export function clampNumber(value: number, min: number, max: number): number {
  return Number.isFinite(value) ? Math.min(max, Math.max(min, value)) : min;
}
