/*
 * Formats key figures and grades the disruption share.
 */
import { formatNumber, formatPercent } from '../i18n/format';

/** 270 → "270", 43 → "43.0", 0 → "—"; a percentage always with its sign and one decimal. */
export function formatKpiValue(value: number, unit: string): string {
  // Comes before the check for 0, because no percent is a real result and reads "0.0%", not a
  // dash.
  if (unit === '%') return formatPercent(value, 1);
  if (value === 0) return '—';
  return formatNumber(value, Math.abs(value) >= 100 ? 0 : 1);
}

export function disruptionColor(pct: number): 'good' | 'warn' | 'bad' {
  return pct <= 5 ? 'good' : pct <= 15 ? 'warn' : 'bad';
}
