/*
 * Drives the entry reducer with lists of actions and compares the entries that come out, so no
 * component or database is involved. Each action works on the state left by those before it:
 * `goTo` or `load` picks the question that a following `answer` or `mark` writes to. The middle
 * tests follow the `waiting` stack, where `load` and `takeBack` put unsaved work and `leave`
 * fetches it. Later ones check the merge with newly stored values, and the last ones what is
 * passed on for saving.
 */
import { expect, test } from 'vitest';
import type { Reflection } from '../db/types';
import { answeredCount, type CoachingEntry, type EntryAction, emptyEntry, entryReducer, toReflectionInput } from './entry';
import { EMPTY_ANSWERS, EMPTY_MEASURABILITY } from './reflection';

/**
 * Starts at question -1, the introduction, where `answer` and `mark` find no key and change
 * nothing; sequences that write text therefore begin with `goTo` or `load`.
 */
const after = (...actions: EntryAction[]) => actions.reduce(entryReducer, emptyEntry());
const stored: Reflection = { ...EMPTY_ANSWERS, id: 4, date: '2026-03-04', targetState: 'Takt 60 s', createdAt: 1, updatedAt: 1 };

test('a guiding question is ticked, marked not applicable, and opened again', () => {
  const mark = (mark: 'checked' | 'na') => ({ type: 'mark', subQuestion: 1, mark }) as const;
  const steps: EntryAction[] = [{ type: 'goTo', question: 2 }, mark('checked'), mark('na'), mark('na')];
  // Replays the sequence from the start for each prefix, giving one state per step. A different
  // mark replaces the one before it, while the second 'na' equals the present mark and so reopens
  // the question.
  const marks = steps.map((_, i) => after(...steps.slice(0, i + 1)).marks.obstacles[1]);
  expect(marks).toEqual(['open', 'checked', 'na', 'open']);
});

test('starting over in live mode keeps the answers', () => {
  const entry = after(
    { type: 'goTo', question: 0 },
    { type: 'answer', text: 'Takt 60 s' },
    { type: 'mark', subQuestion: 0, mark: 'checked' },
    { type: 'goTo', question: 4 },
    { type: 'restart' },
  );
  expect(entry).toMatchObject({ current: 0, answers: { targetState: 'Takt 60 s' } });
  expect(entry.marks).toEqual(emptyEntry().marks);
});

test('a loaded reflection leaves nothing of the entry before it, and is saved under its own day', () => {
  const entry = after(
    { type: 'goTo', question: 4 },
    { type: 'answer', text: 'alt' },
    { type: 'change', changes: { kpis: { oee: 80 }, customKpis: [{ name: 'Ausbringung', value: 3, unit: 'Stk' }] } },
    { type: 'load', reflection: stored },
  );
  // Loading goes to the first question, not to the one last shown in the entry before.
  expect(entry.current).toBe(0);
  // The later day passed in is ignored because `editing` carries the stored one. The old answer
  // sat under `learnings`, so it would show up here if loading merged instead of replacing.
  expect(toReflectionInput(entry, '2026-03-09')).toEqual({
    ...EMPTY_ANSWERS,
    id: 4,
    date: '2026-03-04',
    targetState: 'Takt 60 s',
  });
});

test('a new coaching left for a stored one comes back, past any others that were opened', () => {
  const written = after({ type: 'goTo', question: 2 }, { type: 'answer', text: 'Wege zum Lager' });
  // Figures alone count as unsaved, even with no answer and the introduction still showing.
  const live = after({ type: 'change', changes: { kpis: { oee: 85 } } });
  const others: EntryAction[] = [
    { type: 'load', reflection: stored },
    { type: 'load', reflection: { ...stored, id: 5 } },
  ];
  // The first stored reflection is unchanged when the second is loaded, so it is not put on the
  // stack, and a single `leave` reaches the new coaching.
  for (const entry of [written, live]) expect([...others, { type: 'leave' } as const].reduce(entryReducer, entry)).toEqual(entry);
  expect(after(...others, { type: 'leave' })).toEqual(emptyEntry());
});

test('a discarded coaching comes back as it was, and what was begun since waits behind it', () => {
  const discarded = after({ type: 'goTo', question: 2 }, { type: 'answer', text: 'Wege zum Lager' });
  const since = after({ type: 'goTo', question: 0 }, { type: 'answer', text: 'Takt 60 s' });
  expect(entryReducer(emptyEntry(), { type: 'takeBack', entry: discarded })).toEqual(discarded);
  // `since` holds an answer, so it is pushed behind the restored entry; the empty entry above had
  // nothing to push.
  const both = entryReducer(since, { type: 'takeBack', entry: discarded });
  expect(both.answers).toEqual(discarded.answers);
  expect(entryReducer(both, { type: 'leave' })).toEqual(since);
});

test('a stored coaching left half-changed is found as it was left, with what was stored meanwhile, until it is saved or deleted', () => {
  const other = { ...stored, id: 5 };
  const left: EntryAction[] = [
    { type: 'load', reflection: stored },
    { type: 'answer', text: 'Takt 55 s' },
    { type: 'load', reflection: other },
  ];
  const answers = { targetState: 'Takt 55 s', learnings: 'Früher melden' };
  // Loading id 4 again finds its waiting copy and merges. `targetState` differs from what was
  // stored at first and stays; `learnings` was untouched, so the newly stored text is taken.
  const again = after(...left, { type: 'load', reflection: { ...stored, learnings: 'Früher melden' } });
  expect(again).toMatchObject({ answers, editing: { id: 4 }, waiting: [] });
  expect(after(...left, { type: 'leave' })).toMatchObject({ answers: { targetState: 'Takt 55 s' }, editing: { id: 4 } });
  // `forget` drops the waiting copy by id, which leaves nothing for `leave` to return to.
  expect(after(...left, { type: 'forget', id: 4 }, { type: 'leave' })).toEqual(emptyEntry());
});

test('what is changed elsewhere while a reflection is being edited is taken over; what was entered here stays', () => {
  const changed = { ...stored, targetState: 'Takt 50 s', learnings: 'Früher melden', kpis: { oee: 85 } };
  const measurability = { ...EMPTY_MEASURABILITY, isNumerical: 'yes' } as const;
  // The second `follow` has another id than the reflection being edited and is ignored, so
  // `obstacles` stays empty.
  const entry = after(
    { type: 'load', reflection: stored },
    { type: 'answer', text: 'Takt 55 s' },
    { type: 'change', changes: { measurability } },
    { type: 'follow', reflection: changed },
    { type: 'follow', reflection: { ...stored, id: 5, obstacles: 'Wege' } },
  );
  const answers = { ...EMPTY_ANSWERS, targetState: 'Takt 55 s', learnings: 'Früher melden' };
  expect(entry).toMatchObject({ answers, measurability, kpis: { oee: 85 } });
});

test('figures entered in two windows at once are all kept, and removed ones stay away', () => {
  const figure = (name: string, value: number) => ({ name, value, unit: 'm' });
  const before = { ...stored, kpis: { oee: 80, zykluszeitSec: 60 }, customKpis: [figure('Wege', 9), figure('Hub', 1)] };
  const elsewhere = { ...before, kpis: { oee: 80, zykluszeitSec: 60, kundentaktSec: 64 }, customKpis: [figure('Wege', 7)] };
  // Custom figures are matched by name and compared by identity, so the untouched ones must be the
  // very objects that were loaded; an equal copy would count as changed here.
  const entry = after(
    { type: 'load', reflection: before },
    { type: 'change', changes: { kpis: { oee: 85 }, customKpis: [...before.customKpis, figure('Last', 3)] } },
    { type: 'follow', reflection: elsewhere },
  );
  // `oee` was changed here and stays 85, `zykluszeitSec` was removed here and stays away, and
  // `kundentaktSec`, new elsewhere, is added.
  expect(entry.kpis).toEqual({ oee: 85, kundentaktSec: 64 });
  // 'Wege' is untouched here and takes the 7, 'Hub' is untouched and goes because it was removed
  // elsewhere, and 'Last' exists only here and is kept.
  expect(entry.customKpis).toEqual([figure('Wege', 7), figure('Last', 3)]);
});

const input = (changes: Partial<CoachingEntry>) => toReflectionInput({ ...emptyEntry(), ...changes }, '2026-03-04', 7);

test('only parts that say something are saved, and those whole', () => {
  // Two fields are filled, but without `isNumerical` the whole check is left out; likewise key
  // figures that are all 0.
  const unrated = { ...EMPTY_MEASURABILITY, dataSource: 'measured', frequency: 'daily' } as const;
  expect(input({ measurability: unrated, kpis: { oee: 0 } })).toEqual({ ...EMPTY_ANSWERS, date: '2026-03-04', sessionId: 7 });
  const measurability = { ...unrated, isNumerical: 'no' } as const;
  // One figure other than 0 is enough to save the set, including its 0.
  const kpis = { oee: 0, produktivitaet: 90 };
  expect(input({ measurability, kpis })).toMatchObject({ measurability, kpis });
});

test('blanks are no answer', () => {
  expect(answeredCount({ ...EMPTY_ANSWERS, targetState: ' \n', obstacles: ' x ' })).toBe(1);
});
