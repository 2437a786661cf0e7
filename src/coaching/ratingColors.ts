import type { MeasurabilityRating } from './reflection';

/** The traffic light as text colours; a word or a mark always says the same. */
export const RATING_COLORS: Record<MeasurabilityRating, string> = { green: 'text-good', yellow: 'text-warn', red: 'text-bad' };
