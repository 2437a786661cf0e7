/*
 * Writes milliseconds as a short duration.
 */
import { formatNumber } from '../i18n/format';
import { roundTo } from '../lib/format';

/** 18000 → "18.0s", 106020 → "1m 46s" */
export function formatWidgetDuration(ms: number): string {
  if (ms < 60_000) return `${formatNumber(ms / 1000, 1)}s`;
  // Rounded before it is split, or 119600 ms would read "1m 60s".
  const seconds = roundTo(ms / 1000, 0);
  return `${Math.floor(seconds / 60)}m ${seconds % 60}s`;
}
