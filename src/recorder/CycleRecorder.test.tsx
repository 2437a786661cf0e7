// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Activity, StrictMode, Suspense, startTransition, use } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CycleRecorder } from './CycleRecorder';
import type { CycleRecorderProps } from './types';

// Only these clocks stand still until a test moves them. `setTimeout` stays real.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'requestAnimationFrame', 'cancelAnimationFrame'] });
});
// Restoring the mocks also gives back the real `document.hidden`, which one test replaces for
// good.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const host = () => ({ onStepDone: vi.fn(), onComplete: vi.fn(), onSetupChange: vi.fn(), onCyclesChange: vi.fn() });

/**
 * A test's own props come last and so win over the defaults. `change` starts from the first props
 * each time, not from the last change: what is to stay changed has to be passed again. StrictMode
 * runs renders and effects twice, so a call counted once here is not told from either of them
 * without care.
 */
function show(props: CycleRecorderProps) {
  const element = (more: CycleRecorderProps = {}) => (
    <StrictMode>
      <CycleRecorder controlledSteps={2} controlledCycles={1} hideResults {...props} {...more} />
    </StrictMode>
  );
  const { rerender, unmount } = render(element());
  return { change: (more: CycleRecorderProps) => rerender(element(more)), unmount };
}
/**
 * The asynchronous `act` also lets promises settle that the click set off, such as a host's
 * preparation of the run.
 */
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));
/**
 * The time counts from the last press, whether or not that one made a lap.
 */
async function tapAfter(ms: number) {
  vi.advanceTimersByTime(ms);
  await press('recorder.nextStepAria');
}

// The second tap comes 100 ms after a lap and is taken for the other half of a double tap. Its
// time isn't lost: the next lap is 100 + 150 = 250 ms. The third lap goes beyond the one cycle
// that was set, and the host hears of the growth once.
test('each lap is told once and in order, then the growth, then the end', async () => {
  const calls = host();
  show(calls);
  await press('GO');
  for (const ms of [300, 100, 150, 400]) await tapAfter(ms);
  expect(calls.onStepDone.mock.calls).toEqual([
    [0, 0, 300],
    [0, 1, 250],
    [1, 0, 400],
  ]);
  expect(calls.onSetupChange.mock.calls).toEqual([[2, 2]]);
  const cycle = { steps: [{ deltaMs: 300 }, { deltaMs: 250 }], totalMs: 550 };
  expect(calls.onCyclesChange).toHaveBeenLastCalledWith([cycle], true, 1, 1, [{ deltaMs: 400 }]);

  // The lap of 400 ms belongs to an unfinished cycle, so the end reports the full cycle alone.
  await press('recorder.stopBtn');
  expect(calls.onComplete.mock.calls).toEqual([[[cycle]]]);
});

test('two taps that a busy page hears of at once are two laps, each as long as it was', async () => {
  const calls = host();
  show(calls);
  await press('GO');
  const begun = performance.now();
  // All three taps are handled at 900 ms, but each carries its own time: the laps end at 300 and
  // 700, and the tap at 800 follows too closely to count.
  vi.advanceTimersByTime(900);
  const surface = screen.getByRole('button', { name: 'recorder.nextStepAria' });
  for (const ms of [300, 700, 800]) {
    const tap = new MouseEvent('click', { bubbles: true });
    // An event's `timeStamp` can't be assigned, so a property of its own covers it.
    Object.defineProperty(tap, 'timeStamp', { value: begun + ms });
    await act(async () => void fireEvent(surface, tap));
  }
  expect(calls.onStepDone.mock.calls).toEqual([
    [0, 0, 300],
    [0, 1, 400],
  ]);
});

// A hidden Activity keeps its state while its effects are taken down, so the clock's run survives.
// The tap 150 ms after the return is ignored, the next one ends a lap of 3000 + 150 + 150 = 3300
// ms.
test('the second half of a double tap on the way back to a clock is no lap', async () => {
  const { onStepDone } = host();
  const page = (mode: 'visible' | 'hidden') => (
    <Activity mode={mode}>
      <CycleRecorder controlledSteps={2} controlledCycles={1} hideResults onStepDone={onStepDone} />
    </Activity>
  );
  const { rerender } = render(page('visible'));
  await press('GO');
  rerender(page('hidden'));
  vi.advanceTimersByTime(3000);
  rerender(page('visible'));
  for (const ms of [150, 150]) await tapAfter(ms);
  expect(onStepDone.mock.calls).toEqual([[0, 0, 3300]]);
});

/**
 * It stands outside the component because `use` has to get the same promise at every render. As it
 * never settles, the transition never reaches the screen.
 */
const never = new Promise<string>(() => {});
const Unfinished = () => use(never);

test('a tap while a new list of steps is still being drawn counts for the list on the screen', async () => {
  const onShown = vi.fn();
  const onNew = vi.fn();
  const page = (onStepDone: CycleRecorderProps['onStepDone'], stepIds: number[], pending: boolean) => (
    <Suspense>
      <CycleRecorder
        controlledSteps={stepIds.length}
        controlledCycles={3}
        stepIds={stepIds}
        onStepDone={onStepDone}
        hideResults
      />
      {pending && <Unfinished />}
    </Suspense>
  );
  const { rerender } = render(page(onShown, [7, 8, 9], false));
  await press('GO');
  // The new list is rendered but not committed, and the old one stays on the screen. A tap must
  // therefore reach `onShown`: handlers and step ids of a render that nobody sees must not be used
  // yet.
  await act(async () => startTransition(() => rerender(page(onNew, [8, 9], true))));
  await tapAfter(300);
  expect(onShown.mock.calls).toEqual([[0, 0, 300]]);
  expect(onNew).not.toHaveBeenCalled();
});

test('laps count the time that the device slept, whose page clock stood still, and no clock on the wall that was set back', async () => {
  const hide = (hidden: boolean) => {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden);
    fireEvent(document, new Event('visibilitychange'));
  };
  // Moves the wall clock alone while the page is hidden; `performance.now()` stays where it was,
  // as on a sleeping device.
  const sleep = (wallMs: number) => {
    hide(true);
    vi.setSystemTime(Date.now() + wallMs);
    hide(false);
  };
  const calls = host();
  show(calls);
  // Sleep before GO counts for nothing, nor does sleep during the pause. The first lap is 27,400 +
  // 2600 = 30,000 ms; the wall clock's step back by an hour leaves the second at 500.
  sleep(60_000);
  await press('GO');
  sleep(27_400);
  await tapAfter(2600);
  sleep(-3_600_000);
  await tapAfter(500);
  await press('recorder.pauseBtn');
  sleep(60_000);
  await press('recorder.resumeBtn');
  await tapAfter(400);
  expect(calls.onStepDone.mock.calls.map(([, , deltaMs]) => deltaMs)).toEqual([30_000, 500, 400]);
});

// A row's steps name the kind, the finger and its position. Once the page has taken over with
// "cancel", the way decides: -47 is still a lap, -60 is none. The farthest point counts, not the
// last, so -200 and back to -5 is none either. Without "cancel" even 90 is a lap. Fingers that go
// down together make one lap, while a resting thumb adds none to the taps beside it.
test.each([
  ['a thumb that slips up while the page takes it for scrolling', ['down 1 0', 'cancel', 'move 1 -30', 'up 1 -47'], 1],
  ['a touch that the system takes away', ['down 1 0', 'cancel', 'lost 1 16'], 1],
  ['a long slip to the side', ['down 1 0', 'move 1 90', 'up 1 90'], 1],
  ['scrolling', ['down 1 0', 'cancel', 'up 1 -60'], 0],
  ['scrolling there and back', ['down 1 0', 'cancel', 'move 1 -200', 'up 1 -5'], 0],
  ['two fingers that spread a little', ['down 1 0', 'down 2 0', 'cancel', 'up 1 -20', 'up 2 20'], 1],
  ['two fingers that zoom, one of them at rest', ['down 1 0', 'down 2 0', 'cancel', 'move 1 -80', 'up 2 0', 'up 1 -90'], 0],
  ['two taps beside a thumb that rests', ['down 1 0', 'down 2 0', 'up 2 0', 'down 3 0', 'up 3 0', 'up 1 0'], 2],
])('%s', async (_, touches, laps) => {
  const calls = host();
  show(calls);
  await press('GO');
  const surface = screen.getByRole('button', { name: 'recorder.nextStepAria' });
  const events = { down: fireEvent.touchStart, move: fireEvent.touchMove, up: fireEvent.touchEnd, lost: fireEvent.touchCancel };
  for (const touch of touches) {
    const [kind, finger, moved] = touch.split(' ');
    // The wait keeps the steps far enough apart that none is dropped as half of a double tap.
    vi.advanceTimersByTime(300);
    if (kind === 'down') fireEvent.pointerDown(surface);
    // For "cancel" finger and position are missing; the NaN that results is not used, as that step
    // fires a pointer event without touches.
    const touched = { changedTouches: [{ identifier: Number(finger), screenX: 0, screenY: Number(moved) }] };
    await act(async () => void (kind === 'cancel' ? fireEvent.pointerCancel(surface) : events[kind as 'up'](surface, touched)));
  }
  expect(calls.onStepDone).toHaveBeenCalledTimes(laps);
});

test('the second half of a double tap or press sets no paused clock going, and leaves the offer to save a stopped run', async () => {
  // A `detail` of 2 marks the second click of a double click. Plain `press` sends 0, as a key
  // does.
  const pressAgain = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name }), { detail: 2 }));
  show({});
  await press('GO');
  for (const ms of [300, 300]) await tapAfter(ms);
  await press('recorder.pauseBtn');
  await pressAgain('recorder.resumeBtn');
  // Of a key's presses the browser tells no count.
  await press('recorder.resumeBtn');
  // No time has passed since the pause, so even a press without a count is too early, and the
  // clock still offers to resume.
  expect(screen.getByRole('button', { name: 'recorder.resumeBtn' })).toBeTruthy();
  await press('recorder.stopBtn');
  await pressAgain('recorder.again');
  await pressAgain('recorder.reset');
  expect(screen.getByRole('button', { name: 'times.saveAsSession' })).toBeTruthy();
});

test('the clock starts with the finger, however long the host prepares the run', async () => {
  const onStepDone = vi.fn();
  show({ onStepDone, onRecordingStart: () => new Promise(() => {}) });
  vi.advanceTimersByTime(100);
  const press = new MouseEvent('click', { bubbles: true });
  // The press happened at 100 ms but is handled 500 ms later. With the 300 ms before the tap the
  // lap is 800 ms, and it is told although the host's promise never settles.
  Object.defineProperty(press, 'timeStamp', { value: performance.now() });
  vi.advanceTimersByTime(500);
  await act(async () => void fireEvent(screen.getByRole('button', { name: 'GO' }), press));
  await tapAfter(300);
  expect(onStepDone.mock.calls).toEqual([[0, 0, 800]]);
});

test('however soon GO is pressed, the host hears nothing afterwards of the time before, which would end the run', async () => {
  const told: unknown[] = [];
  // A ref is attached during the commit, before React runs passive effects on its own, so this is
  // the earliest possible press. On unmounting the ref gets null, and nothing is pressed.
  const pressAtOnce = (page: HTMLElement | null) => void (page && fireEvent.click(screen.getByRole('button', { name: 'GO' })));
  const page = (
    <div ref={pressAtOnce}>
      <CycleRecorder onRecordingStart={() => void told.push('GO')} onCyclesChange={(_, running) => told.push(running)} />
    </div>
  );
  await act(async () => void render(page));
  expect(told).toEqual([false, 'GO', true]);
});

test('a run that can not be prepared ends, and GO is ready again', async () => {
  const onRecordingStart = vi.fn().mockRejectedValueOnce(new Error('full')).mockResolvedValueOnce(undefined);
  show({ onRecordingStart });
  await press('GO');
  // This finds GO only if the rejected first try has ended the run.
  await press('GO');
  expect(screen.getByRole('button', { name: 'recorder.nextStepAria' })).toBeTruthy();
});

test('a new reset key drops the unfinished cycle, a new hard one everything', async () => {
  const calls = host();
  const { change } = show({ ...calls, resetKey: 0, hardResetKey: 0 });
  await press('GO');
  for (const ms of [300, 300, 300]) await tapAfter(ms);
  await act(async () => change({ resetKey: 1 }));
  expect(calls.onCyclesChange).toHaveBeenLastCalledWith([expect.anything()], false, 1, 0, []);
  // The first reset key has to be repeated, or it would fall back to 0 and count as another
  // change.
  await act(async () => change({ resetKey: 1, hardResetKey: 1 }));
  expect(calls.onCyclesChange).toHaveBeenLastCalledWith([], false, 0, 0, []);
});

// Laps belong to step ids and are hidden, not deleted, when their step goes. With step 2 alone the
// cycle is 250 ms; with both steps back it equals the recorded one, and the run is shown as done
// again.
test('with its last timed step a finished run is gone, and steps that come back bring their laps back', async () => {
  const calls = host();
  const { change } = show({ ...calls, stepIds: [1, 2] });
  await press('GO');
  for (const ms of [300, 250]) await tapAfter(ms);
  await press('recorder.stopBtn');
  const cycles = () => calls.onCyclesChange.mock.lastCall?.[0];
  const recorded = cycles();
  change({ stepIds: [7, 8] });
  expect(screen.getByRole('button', { name: 'GO' })).toBeTruthy();
  change({ stepIds: [2] });
  expect(cycles()).toEqual([{ steps: [{ deltaMs: 250 }], totalMs: 250 }]);
  change({ stepIds: [1, 2] });
  expect(cycles()).toEqual(recorded);
  expect(screen.getByText('recorder.done')).toBeTruthy();
});
