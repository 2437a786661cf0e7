import type { MeasurementSlots, Session, Step } from '../db/types';

/** A session that nothing is known of but its process. */
export function session(id: number, more: Partial<Session> = {}): Session {
  return {
    id,
    prozess: `Press ${id}`,
    mitarbeiter: '',
    coach: '',
    aufnahmedatum: '2026-02-18',
    createdAt: 1,
    updatedAt: 1,
    ...more,
  };
}

/** Slots holding these seconds; null stays an empty slot. */
export function slots(...seconds: (number | null)[]): MeasurementSlots {
  return seconds.map((value) => (value === null ? null : { startMs: 0, endMs: value * 1000, deltaMs: value * 1000 }));
}

/** A step with its current recording and its archived ones, for tests. */
export function step(nr: number, current: MeasurementSlots, ...previousRecordings: MeasurementSlots[]): Step {
  return { id: nr, sessionId: 1, nr, name: `Step ${nr}`, measurements: current, previousRecordings };
}

/**
 * A session as it grows on the shop floor: two archived recordings (the third step was added after the first one),
 * and a current one with a gap in the second cycle.
 */
export const grownSession: Step[] = [
  step(1, slots(10, 12, 14, null), slots(20, 22), slots(9, 11)),
  step(2, slots(5, null, 7, null), slots(8, 6), slots(4, 6)),
  step(3, slots(3, 4, 5, null), [], slots(2, 2)),
];
