// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { StrictMode } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CycleRecorder } from './CycleRecorder';
import type { CycleRecorderProps } from './types';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['performance', 'requestAnimationFrame', 'cancelAnimationFrame'] });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const host = () => ({ onStepDone: vi.fn(), onComplete: vi.fn(), onSetupChange: vi.fn(), onCyclesChange: vi.fn() });

function show(props: CycleRecorderProps) {
  const element = (more: CycleRecorderProps = {}) => (
    <StrictMode>
      <CycleRecorder controlledSteps={2} controlledCycles={1} hideResults {...props} {...more} />
    </StrictMode>
  );
  const { rerender, unmount } = render(element());
  return { change: (more: CycleRecorderProps) => rerender(element(more)), unmount };
}
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));
async function tapAfter(ms: number) {
  vi.advanceTimersByTime(ms);
  await press('recorder.nextStepAria');
}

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

  await press('recorder.stopBtn');
  expect(calls.onComplete.mock.calls).toEqual([[[cycle]]]);
});

test('two taps that a busy page hears of at once are two laps, each as long as it was', async () => {
  const calls = host();
  show(calls);
  await press('GO');
  const begun = performance.now();
  vi.advanceTimersByTime(900);
  const surface = screen.getByRole('button', { name: 'recorder.nextStepAria' });
  for (const ms of [300, 700, 800]) {
    const tap = new MouseEvent('click', { bubbles: true });
    Object.defineProperty(tap, 'timeStamp', { value: begun + ms });
    await act(async () => void fireEvent(surface, tap));
  }
  expect(calls.onStepDone.mock.calls).toEqual([
    [0, 0, 300],
    [0, 1, 400],
  ]);
});

test('taps count beside a thumb that rests on the glass, and fingers that touch it together are one tap', async () => {
  const calls = host();
  show(calls);
  await press('GO');
  const surface = screen.getByRole('button', { name: 'recorder.nextStepAria' });
  const touch = { pointerType: 'touch', bubbles: true };
  const down = (pointerId: number) => fireEvent(surface, new PointerEvent('pointerdown', { ...touch, pointerId }));
  const up = async (pointerId: number) => {
    vi.advanceTimersByTime(300);
    await act(async () => void fireEvent(surface, new PointerEvent('pointerup', { ...touch, pointerId })));
  };
  down(1);
  for (const finger of [2, 3]) {
    down(finger);
    await up(finger);
  }
  await up(1);
  expect(calls.onStepDone).toHaveBeenCalledTimes(2);
});

test('the second half of a double tap sets no paused clock going, and leaves the offer to save a stopped run', async () => {
  const pressAgain = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name }), { detail: 2 }));
  show({});
  await press('GO');
  for (const ms of [300, 300]) await tapAfter(ms);
  await press('recorder.pauseBtn');
  await pressAgain('recorder.resumeBtn');
  await press('recorder.resumeBtn');
  await press('recorder.stopBtn');
  await pressAgain('recorder.again');
  await pressAgain('recorder.reset');
  expect(screen.getByRole('button', { name: 'times.saveAsSession' })).toBeTruthy();
});

test('a second press on GO while the run is being prepared starts nothing more', async () => {
  let finish = () => {};
  const onRecordingStart = vi.fn(() => new Promise<void>((resolve) => (finish = resolve)));
  show({ onRecordingStart });
  await press('GO');
  await press('GO');
  await act(async () => finish());
  expect(onRecordingStart.mock.calls).toEqual([[2, 1]]);
  expect(screen.getByRole('button', { name: 'recorder.nextStepAria' })).toBeTruthy();
});

test('a run that can not be prepared leaves GO ready', async () => {
  const onRecordingStart = vi.fn().mockRejectedValueOnce(new Error('full')).mockResolvedValueOnce(undefined);
  show({ onRecordingStart });
  await press('GO');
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
  await act(async () => change({ resetKey: 1, hardResetKey: 1 }));
  expect(calls.onCyclesChange).toHaveBeenLastCalledWith([], false, 0, 0, []);
});
