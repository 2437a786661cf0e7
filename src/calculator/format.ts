import type { TFunction } from 'i18next';
import { formatEuro, formatNumber, formatRounded, withEuroSign } from '../i18n/format';
import { eurosPerYear } from '../i18n/ownWord';

/** What stands where a figure can't be known yet. */
export const UNKNOWN = '—';

/** 64 → "64s", 150 → "2.5 min", 9000 → "2.5 hrs" */
export function formatDuration(seconds: number | undefined, t: TFunction): string {
  if (seconds === undefined) return UNKNOWN;
  if (seconds < 120) return `${formatNumber(seconds, 0)}s`;
  if (seconds < 120 * 60) return `${formatNumber(seconds / 60, 1)} ${t('calc.timeUnits.min')}`;
  if (seconds < 48 * 3600) return `${formatNumber(seconds / 3600, 1)} ${t('calc.timeUnits.h')}`;
  return `${formatNumber(seconds / 86400, 1)} ${t('calc.timeUnits.d')}`;
}

export function formatFigure(value: number | undefined, decimals = 1): string {
  if (value === undefined) return UNKNOWN;
  return Number.isFinite(value) ? formatNumber(value, decimals) : '∞';
}

/** A plain number: whole for whole people, with decimals for part of a shift. */
export function formatEmployees(count: number | undefined): string {
  return count === undefined ? UNKNOWN : formatRounded(count, 2);
}

/** What something costs or saves in a year, in whole euros: "1.200 €/a", "— €/a" while it isn't known. */
export function formatPerYear(amount?: number): string {
  const euros = amount === undefined ? withEuroSign(UNKNOWN) : formatEuro(amount, 0);
  return euros + eurosPerYear().replace(/^[^\s/]+/, '');
}
