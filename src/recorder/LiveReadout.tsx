import { useLayoutEffect, useRef } from 'react';
import { formatSeconds, formatStopwatch } from '../i18n/format';
import { useKeptPage } from '../ui/keptPage';
import { readClock } from './clock';

interface LiveReadoutProps {
  /** Readings of the monotonic clock: where the run and the lap began. */
  startedAt: number;
  lapStartedAt: number;
  /** The reading at which the clock stands; undefined while it runs. */
  stoppedAt: number | undefined;
}

/** No finger that only taps rests on the panel for longer. */
const TAP_MS = 250;

/** Tells the style sheet how wide the figures are in their font, in em. */
function fitWidth(figures: HTMLElement) {
  figures.style.setProperty('--width', '0');
  const fontSize = Number.parseFloat(getComputedStyle(figures).fontSize);
  figures.style.setProperty('--width', String(figures.getBoundingClientRect().width / fontSize || 0));
}

/** The running times of the lap and of the whole run. It writes into its elements itself: nothing else is drawn per frame. */
export function LiveReadout({ startedAt, lapStartedAt, stoppedAt }: LiveReadoutProps) {
  const figures = useRef<HTMLSpanElement>(null);
  const lap = useRef<HTMLSpanElement>(null);
  const total = useRef<HTMLSpanElement>(null);
  const fittedLength = useRef(0);
  useKeptPage(true, stoppedAt === undefined ? 'running' : 'paused');

  useLayoutEffect(() => {
    let frame = 0;
    const draw = (now: number) => {
      const seconds = formatSeconds(Math.max(0, now - lapStartedAt)).slice(0, -1);
      if (lap.current) lap.current.textContent = seconds;
      if (total.current) total.current.textContent = formatStopwatch(Math.max(0, now - startedAt));
      if (seconds.length !== fittedLength.current && figures.current) {
        fittedLength.current = seconds.length;
        fitWidth(figures.current);
      }
    };
    const tick = () => {
      draw(readClock());
      frame = requestAnimationFrame(tick);
    };
    if (stoppedAt !== undefined) return draw(stoppedAt);

    // A page in motion hears of a touch up to three frames late. So all stands still under the finger that ends the lap.
    const panel = figures.current?.closest('button');
    let pulses: Animation[] = [];
    let timer: ReturnType<typeof setTimeout>;
    const holdStill = () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      pulses = panel?.getAnimations?.({ subtree: true }) ?? [];
      for (const pulse of pulses) pulse.pause();
      timer = setTimeout(goOn, TAP_MS);
    };
    const pulseOn = () => {
      for (const pulse of pulses) pulse.play();
    };
    const goOn = () => {
      pulseOn();
      tick();
    };
    tick();
    panel?.addEventListener('pointerdown', holdStill);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      pulseOn();
      panel?.removeEventListener('pointerdown', holdStill);
    };
  }, [startedAt, lapStartedAt, stoppedAt]);

  return (
    <>
      <span ref={figures} className="recorder-clock">
        <span ref={lap} />
        <span className="recorder-unit">s</span>
      </span>
      <span ref={total} className="text-xl tabular-nums" />
    </>
  );
}
