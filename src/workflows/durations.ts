import { roundTo } from '../lib/format';

/** Rounds to the smallest unit shown before anything is split, so that no 60 is left beside a larger unit. */
function inLargestUnits(seconds: number, bareHours: boolean): string {
  const whole = roundTo(seconds, 0);
  if (whole < 60) return `${whole}s`;
  const minutes = roundTo(seconds / 60, 0);
  if (minutes < 60) return `${minutes}min`;
  const hours = `${Math.floor(minutes / 60)}h`;
  return bareHours && minutes % 60 === 0 ? hours : `${hours} ${minutes % 60}min`;
}

/** 45 → "45s", 90 → "2min", 3600 → "1h", 5400 → "1h 30min" */
export function formatDurationShort(seconds: number): string {
  return inLargestUnits(seconds, true);
}

/** As the short form, but with the minutes also where they are 0: 3600 → "1h 0min" */
export function formatDurationHm(seconds: number): string {
  return inLargestUnits(seconds, false);
}

/** As the short form, but exact to the second below an hour: 90 → "1min 30s" */
export function formatDurationLong(seconds: number): string {
  const whole = roundTo(seconds, 0);
  if (whole < 60 || whole >= 3600) return formatDurationShort(seconds);
  const minutes = `${Math.floor(whole / 60)}min`;
  return whole % 60 === 0 ? minutes : `${minutes} ${whole % 60}s`;
}
