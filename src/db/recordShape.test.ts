/*
 * Feeds damaged records of several tables to `soundRecord` and checks that missing or mistyped
 * fields get their default and the rest survives.
 */
import { expect, test } from 'vitest';
import { type BackupTable, soundRecord } from './recordShape';

/**
 * A sound lap, which has to come through as it is next to damaged ones.
 */
const lap = { startMs: 0, endMs: 5, deltaMs: 5 };

// Each row holds a title, the table, the stored fields and what has to stand for them.
test.each<[string, BackupTable, object, object]>([
  ['a step without measurements', 'steps', {}, { measurements: [], name: '', nr: 0 }],
  [
    'laps that are none',
    'steps',
    { measurements: [lap, { deltaMs: Number.NaN }, { deltaMs: -1 }, 'x', { deltaMs: 3 }], previousRecordings: [null, [lap]] },
    { measurements: [lap, null, null, null, { deltaMs: 3, startMs: 0, endMs: 0 }], previousRecordings: [[], [lap]] },
  ],
  ['a session without texts', 'sessions', { coach: {}, targetTaktTimeSec: '5' }, { prozess: '', coach: '', mitarbeiter: '' }],
  ['a coaching without answers', 'reflections', { targetState: 'A', obstacles: null }, { targetState: 'A', obstacles: '' }],
  ['a template without steps', 'stepTemplates', { name: 'A' }, { name: 'A', steps: [] }],
  ['ids that are records', 'flowEdges', { sourceBlockId: { a: 1 }, targetBlockId: 2 }, { sourceBlockId: 0, targetBlockId: 2 }],
  ['a trail entry that tells a text', 'auditLog', { after: 'x', before: [] }, { after: null, before: null, entityId: 0 }],
  ['times that no date can hold', 'sessions', { createdAt: 1e300, updatedAt: 'x' }, { createdAt: 0, updatedAt: 0 }],
  ['a card of an unknown type', 'flowBlocks', { type: 'welding' }, { type: 'custom', customTypeName: 'welding' }],
  ['a scenario without a state', 'calcSnapshots', { state: [] }, { state: {} }],
])('%s can be worked with', (_, table, stored, expected) => {
  // The field `extra` is in no table's shape and has to be kept.
  const sound = soundRecord(table, { id: 7, extra: { kept: true }, ...stored });
  expect(sound).toMatchObject({ id: 7, extra: { kept: true }, ...expected });
  // A repaired record must itself count as sound. A lap of -1 becomes null, and null stays null,
  // so the second pass finds nothing to change and returns the same object.
  expect(soundRecord(table, sound)).toBe(sound);
});
