import { expect, test } from 'vitest';
import type { FlowBlock, Step } from '../db/types';
import { blockFromForm, filledFromSession, formValues, sessionTimeSec, withSessionTime } from './blockFormModel';

const place = { workflowId: 1, sortOrder: 4 };
const stored = {
  id: 7,
  type: 'setup',
  name: 'Setup',
  notes: '',
  cycleTimeSec: 45,
  changeoverTimeSec: 600,
  linkedSessionId: 3,
  mudaTypes: ['waiting'],
  ...place,
} as unknown as FlowBlock;

const stepWith = (...deltas: number[]) =>
  ({ measurements: [null, ...deltas.map((deltaMs) => ({ deltaMs }))] }) as unknown as Step;

test('an edited block keeps what the form does not show, and loses what was emptied', () => {
  const opened = formValues(stored);
  const changes = blockFromForm(
    { ...opened, numbers: { ...opened.numbers, cycleTimeSec: undefined }, linkedSessionId: undefined },
    stored,
  );
  expect(changes).not.toHaveProperty('changeoverTimeSec');
  expect(Object.keys(changes)).toEqual(expect.arrayContaining(['cycleTimeSec', 'linkedSessionId']));
  expect(changes).toMatchObject({ name: 'Setup', mudaTypes: ['waiting'], sortOrder: 4 });
  expect(changes.cycleTimeSec ?? changes.linkedSessionId).toBeUndefined();
});

test('an own type name is stored with its type only', () => {
  const values = { ...formValues(undefined), customTypeName: 'Paint shop' };
  expect(blockFromForm({ ...values, type: 'custom' }, place).customTypeName).toBe('Paint shop');
  expect(blockFromForm({ ...values, type: 'process' }, place).customTypeName).toBeUndefined();
});

test('the time of a session is the sum of its step means, to one decimal', () => {
  expect(sessionTimeSec([stepWith(20_000, 20_080), stepWith(22_260), stepWith()])).toBe(42.3);
  expect(sessionTimeSec([stepWith()])).toBeNull();
});

test('a newly linked session fills in its time once, as soon as it is known', () => {
  const opened = formValues(stored);
  expect(filledFromSession(opened, 99)).toBe(opened);

  const linked = { ...opened, linkedSessionId: 8 };
  expect(filledFromSession(linked, null)).toBe(linked);
  const filled = filledFromSession(linked, 42.3);
  expect(filled.numbers).toMatchObject({ cycleTimeSec: 42.3, estimatedTimeSec: 42.3 });

  const typedOver = { ...filled, numbers: { ...filled.numbers, cycleTimeSec: 50 } };
  expect(filledFromSession(typedOver, 43)).toBe(typedOver);
  expect(withSessionTime(typedOver, 43).numbers).toMatchObject({ cycleTimeSec: 43, estimatedTimeSec: 42.3 });
});
