// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { readSteps } from '../db/live';
import { resetMeasurements } from '../db/runs';
import { db } from '../db/schema';
import { slotForSingleLap } from '../db/slots';
import { newStep } from '../db/steps';
import type { Step } from '../db/types';
import { buildBackup, restoreBackup } from '../exchange/backup';
import { session } from '../figures/testSteps';
import { IDLE_STATE, isClockRunning, type RecorderEvent, transition } from '../recorder/machine';
import { addSteps, dropStep, putBack, removeLastStep, removeStep, replaceSteps, type TakenSteps } from './stepOperations';
import { inOrder, type RunWriter, recordTime, recoverLaps, startRun } from './writer';

// Code that waits for drawn goes on at once here.
vi.mock('../lib/drawn', () => ({ drawn: () => Promise.resolve() }));

/**
 * A failure names its seed. SEED set to it and SEQUENCES to 1 repeat that one sequence of choices.
 */
const SEQUENCES = Number(process.env.SEQUENCES ?? 200);
const FIRST_SEED = Number(process.env.SEED ?? 1);
const LENGTH = 25;

/** Gives the same numbers from 0 to 1 for the same seed. */
function randomFrom(seed: number) {
  let state = seed;
  return () => {
    // The bitwise operations keep the state within 32 bits, so that the sequence repeats exactly
    // for a seed.
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // Made unsigned and divided by 2 ** 32, the result reaches 0 but never 1. Hence pick cannot
    // reach past the end of a list.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** A lap is known by its duration: no two take equally long. */
interface TakenLap {
  ms: number;
  stepId: number;
  cycle: number;
  /**
   * Counted by play with each GO, and not a place in previousRecordings: misplaced finds out which
   * place belongs to it.
   */
  recording: number;
}

const readAll = () => Promise.all(db.tables.map((table) => table.toArray()));
/**
 * Takes the records in the order of db.tables, as readAll gives them. One transaction holds all
 * tables, so that no mixture of old and new records can stay behind.
 */
const writeAll = (records: object[][]) =>
  db.transaction('rw', db.tables, async () => {
    for (const [i, table] of db.tables.entries()) {
      await table.clear();
      await table.bulkAdd(records[i] ?? []);
    }
  });

/** Does to a session what its page does, and keeps in mind which laps were taken and not thrown away. */
async function play(seed: number): Promise<string[]> {
  const random = randomFrom(seed);
  // The trail of what was done. 'LOST' in it marks a fault, and its length serves as a point in
  // time for the offers.
  const done: string[] = [];
  await Promise.all(db.tables.map((table) => table.clear()));
  localStorage.clear();
  await db.sessions.add(session(1));

  let state = IDLE_STATE;
  let writer: RunWriter | undefined;
  let now = 0;
  // As read at the end of the last round. Operations choose from it, and it does not change while
  // one of them runs.
  let steps: Step[] = [];
  let laps: TakenLap[] = [];
  let recording = 0;
  /** The last lap of a run that was not ended, and what was still to come then. */
  let last: { cycle: number; toCome: number[] } | undefined;
  /** How often GO, a reset or a template has ended what was on offer. */
  let ended = 0;
  // While this is set, a lap reported as lost is no fault yet: it must turn up after the disk has
  // room again.
  let isFull = false;
  /** What has been noted since the last backup was restored. */
  let notes: Record<string, string> = {};
  let backup: { file: Blob; laps: TakenLap[]; recording: number } | undefined;
  // Each offer keeps the laps that went with its steps, and the values of ended and done.length
  // when they went.
  let offers: { taken: TakenSteps; laps: TakenLap[]; ended: number; since: number }[] = [];

  const pick = <T>(list: readonly T[]): T | undefined => list[Math.floor(random() * list.length)];
  const at = (stepId: number, cycle: number) => (lap: TakenLap) =>
    lap.stepId === stepId && lap.cycle === cycle && lap.recording === recording;
  // A cycle is broken if a step that was still to come exists and has no lap in it. With steps 4,
  // 7 and 9 and a last lap on 4, a missing lap on 7 is enough, and the laps of that whole cycle
  // are no longer expected.
  const dropBrokenCycle = (isStop: boolean) => {
    const broken = last?.toCome.some((id) => steps.some((step) => step.id === id) && !laps.some(at(id, last?.cycle ?? 0)));
    // A stop leaves even a broken first cycle alone. As last is kept here, the next GO can still
    // drop it.
    if (isStop && broken && last?.cycle === 0) return;
    if (broken) laps = laps.filter((lap) => lap.recording !== recording || lap.cycle !== last?.cycle);
    last = undefined;
  };
  const send = (event: RecorderEvent) => {
    const ids = steps.map(({ id }) => id);
    const [next, effects] = transition(state, event, { steps: ids, cycles: 5, maxCycles: 8 });
    state = next;
    for (const effect of effects) {
      if (effect.type === 'lap') {
        // The lapped step comes first, then those left in its cycle: ids 4, 7, 9 with stepIndex 1
        // give stepId 7 and toCome [9].
        const [stepId = 0, ...toCome] = ids.slice(effect.stepIndex);
        const { cycleIndex: cycle, deltaMs } = effect;
        // Not awaited, so that several taps can follow each other before the first is stored. The
        // main loop waits for them through inOrder.
        void writer?.lap({ stepId, cycle, deltaMs, toCome });
        laps.push({ ms: deltaMs, stepId, cycle, recording });
        last = { cycle, toCome };
      }
      if (effect.type === 'complete') {
        void writer?.finish();
        dropBrokenCycle(true);
      }
    }
    // Only after the effects, since the last lap and finish still need the writer.
    if (!isClockRunning(state)) writer = undefined;
  };
  // Laps leave the expected ones together with their steps and wait in the offer until these come
  // back.
  const take = (taken: TakenSteps) => {
    const gone = (lap: TakenLap) => taken.steps.some(({ id }) => id === lap.stepId);
    if (taken.steps.length > 0) offers.push({ taken, laps: laps.filter(gone), ended, since: done.length });
    laps = laps.filter((lap) => !gone(lap));
  };

  const operations: Record<string, () => unknown> = {
    go: async () => {
      if (isClockRunning(state)) return;
      if (steps.length === 0) await operations.add?.();
      writer = startRun(1, { onLapLost: () => isFull || done.push('LOST'), onOver: () => send({ type: 'softReset' }) });
      // Must come before the recording is counted up, because it looks for the broken cycle in the
      // current one.
      dropBrokenCycle(false);
      recording++;
      ended++;
      send({ type: 'go', now });
    },
    tap: () => {
      for (let taps = 1 + Math.floor(random() * 6); taps > 0; taps--) {
        // Keeps durations apart: taps / 8 separates the taps of one burst, and random() / 16 is
        // too small to bridge that. With 3 laps, 2 entries in the trail and taps at 4, the gap is
        // 403.5 or up to a sixteenth more.
        now += 200 + laps.length + done.length * 100 + taps / 8 + random() / 16;
        send({ type: 'tap', now });
      }
    },
    stop: () => send({ type: 'stop', now }),
    resetClock: () => send({ type: 'softReset' }),
    /** While a run goes on it is done in another window. */
    measure: async () => {
      const step = pick(steps);
      if (!step) return;
      // The clock only ever moves forward, so no two times measured this way are equal.
      const ms = ++now * 1000;
      // Worked out from the steps as last read, to know in which cycle the time has to turn up.
      const cycle = slotForSingleLap(step.measurements, 0);
      // Awaited only at the end: close does not wait for this operation, and what is expected has
      // to be noted by then.
      const stored = recordTime({ sessionId: 1, stepId: step.id, cycle: 0, deltaMs: ms });
      laps = laps.filter((lap) => !at(step.id, cycle)(lap));
      laps.push({ ms, stepId: step.id, cycle, recording });
      last = undefined;
      await stored;
    },
    add: () => addSteps(1, [newStep(1, 0, 'new')]),
    remove: async () => {
      const step = pick(steps);
      if (!step) return;
      take(await removeStep(1, step.id));
      // The list is still the one from before, so a length of 1 means that no step is left now.
      if (steps.length === 1) last = undefined;
    },
    removeLast: async () => take(await removeLastStep(1)),
    move: () => dropStep(1, pick(steps)?.id ?? 0, pick(steps)?.id ?? 0),
    restore: async () => {
      const offer = pick(offers);
      if (!offer) return;
      // An offer is tried once, whether or not the steps come back.
      offers = offers.filter((other) => other !== offer);
      const isBack = await putBack(1, offer.taken).then(
        () => true,
        () => false,
      );
      if (isBack) laps.push(...offer.laps);
      // A time that was taken of a step alone may have begun another recording, too.
      const mayBeOver = offer.ended < ended || done.slice(offer.since).includes('measure');
      // Both wrong answers count: steps that came back although their recording had ended, and
      // steps refused although nothing could have ended it.
      if (isBack ? offer.ended < ended : !mayBeOver) done.push('LOST');
    },
    template: async () => {
      // Counted before take, so that the offer for the replaced steps is still valid: replaceSteps
      // hands out the key it has just stored.
      ended++;
      take(
        await replaceSteps(
          1,
          ['A', 'B', 'C'].map((name, nr) => newStep(1, nr, name)),
        ),
      );
      last = undefined;
    },
    resetAll: async () => {
      ended++;
      await inOrder(() => resetMeasurements(1));
      // Archived recordings keep their laps.
      laps = laps.filter((lap) => lap.recording !== recording);
      last = undefined;
      send({ type: 'hardReset' });
    },
    reload: async () => {
      // The expected laps stay untouched: a new page has to find whatever the old one took.
      await recoverLaps();
      state = IDLE_STATE;
      writer = undefined;
    },
    /** In the moment of a tap, before anything of it reaches the database. */
    close: async () => {
      // Without a step, GO would wait for one to be added, and the taps below would come before
      // its run.
      if (steps.length === 0) return;
      const before = await readAll();
      const action = pick(isClockRunning(state) ? ['tap', 'add'] : ['go', 'measure', 'add']) ?? '';
      done.push(action);
      void operations[action]?.();
      if (action === 'go') operations.tap?.();
      // Copied before anything is awaited, so it holds just what the action noted at once.
      const noted = { ...localStorage };
      await inOrder(async () => {});
      // The action is first left to finish and then undone in the database. Only the notes put
      // back below can tell the reloaded page of it.
      await writeAll(before);
      Object.assign(localStorage, noted);
      await operations.reload?.();
    },
    /** Then the key-value store may be as it was a minute before. */
    kill: async () => {
      // Brings back notes that may have been removed since, so recovery can meet laps that are
      // stored already.
      Object.assign(localStorage, notes);
      await operations.reload?.();
    },
    fullDisk: async () => {
      isFull = true;
      const full = vi.spyOn(db.steps, 'put').mockRejectedValue(new Error('full'));
      const action = pick(['tap', 'measure']) ?? '';
      done.push(action);
      await operations[action]?.();
      // The attempts have to fail before the disk has room again.
      await inOrder(async () => {});
      full.mockRestore();
      await (action === 'tap' && writer ? writer.leave() : recoverLaps());
      isFull = false;
    },
    backup: async () => {
      // A copy, because laps is pushed to in place.
      backup = { file: await buildBackup(), laps: [...laps], recording };
    },
    restoreBackup: async () => {
      if (!backup) return;
      await restoreBackup(backup.file);
      recording = backup.recording;
      laps = [...backup.laps];
      ended++;
      last = undefined;
    },
  };
  const often = ['go', 'go', 'tap', 'tap', 'tap', 'tap', 'stop', 'measure'];

  // Compares both ways: each stored slot must belong to an expected lap, and each expected lap
  // must be stored.
  const misplaced = async () => {
    const places = new Map<number, number>();
    const found: string[] = [];
    for (const { id, measurements, previousRecordings = [] } of steps) {
      for (const [place, slots] of [...previousRecordings, measurements].entries()) {
        for (const [cycle, slot] of slots.entries()) {
          if (!slot) continue;
          const lap = laps.find(({ ms }) => ms === slot.deltaMs);
          const isCurrent = place === previousRecordings.length;
          // Steps can have archives of different lengths, so the current recording gets one common
          // mark instead of its index.
          const where = isCurrent ? Number.POSITIVE_INFINITY : place;
          if (lap?.stepId !== id || lap.cycle !== cycle) found.push(`${slot.deltaMs} unexpected in cycle ${cycle}`);
          else if ((places.get(lap.recording) ?? where) !== where) found.push(`${slot.deltaMs} in another recording`);
          else places.set(lap.recording, where);
          if (lap) (lap.recording === recording) !== isCurrent && found.push(`${slot.deltaMs} in place ${place}`);
        }
      }
    }
    const stored = steps.flatMap(({ measurements, previousRecordings = [] }) => [...previousRecordings, measurements].flat());
    const lost = laps.filter(({ ms }) => !stored.some((slot) => slot?.deltaMs === ms));
    // If recordings 1 and 2 both lie in place 0, there is one place for two entries.
    if (new Set(places.values()).size < places.size) found.push('two recordings in one');
    return [...found, ...lost.map(({ ms }) => `${ms} lost`)];
  };

  for (let i = 0; i < LENGTH; i++) {
    // Names that are listed repeatedly come up more often. In four of ten rounds every operation
    // has the same chance.
    const name = pick(random() < 0.6 ? often : Object.keys(operations)) ?? '';
    done.push(name);
    const result = operations[name]?.();
    // Read between the call and its end, to catch notes that are gone once the operation is done.
    notes = { ...notes, ...localStorage };
    await result;
    // All that was asked for is stored, and the page has heard of it.
    await inOrder(async () => {});
    writer?.compare(await db.runs.get(1));
    steps = await readSteps(1);
    const faults = await misplaced();
    if (faults.length > 0 || done.includes('LOST')) return [`seed ${seed}`, ...done, ...faults];
  }
  return [];
}

test('whatever is done to a session, each lap stays on its step, in its cycle and recording', async () => {
  // The trail says so when the disk is full.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // One after the other, since all sequences share one database, which play empties first.
  for (let seed = FIRST_SEED; seed < FIRST_SEED + SEQUENCES; seed++) expect(await play(seed)).toEqual([]);
}, 1e9);
