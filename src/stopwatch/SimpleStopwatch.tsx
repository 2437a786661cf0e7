import type { TFunction } from 'i18next';
import { type MouseEvent, useEffect, useMemo, useRef, useState } from 'react';
import type { Measurement } from '../db/types';
import { formatStopwatch } from '../i18n/format';
import { keepInSight } from '../recorder/inSight';
import { LAP_DEBOUNCE_MS } from '../recorder/machine';
import { momentOf } from '../recorder/momentOf';
import { SaveLapsForm } from '../recorder/SaveLapsForm';
import { useElapsed } from '../recorder/useElapsed';
import { useStop, useTap } from '../recorder/useTap';
import { useKeptPage } from '../ui/keptPage';
import { onFirstTap } from '../ui/onFirstTap';
import { lapMeasurements } from './laps';

/** A stopwatch with laps, which can become the steps of a new session. */
export function SimpleStopwatch({ t }: { t: TFunction }) {
  /** The clock reading at which the elapsed time was 0; undefined while the clock stands. */
  const [startedAt, setStartedAt] = useState<number>();
  const [stoppedMs, setStoppedMs] = useState(0);
  /** The elapsed time at each lap. */
  const [laps, setLaps] = useState<number[]>([]);
  const [naming, setNaming] = useState(false);
  const measurements = useMemo(() => lapMeasurements(laps), [laps]);

  const buttons = useRef<HTMLDivElement>(null);
  const running = startedAt !== undefined;
  useKeptPage(!running && stoppedMs > 0, 'paused');
  useEffect(() => {
    if (running) return keepInSight(() => buttons.current?.scrollIntoView({ block: 'nearest' }));
  }, [running]);

  const lap = useTap((now) => {
    if (startedAt === undefined) return;
    const elapsed = now - startedAt;
    const isBounce = (taken: number[]) => elapsed - Math.max(stoppedMs, taken.at(-1) ?? 0) < LAP_DEBOUNCE_MS;
    setLaps((taken) => (isBounce(taken) ? taken : [...taken, elapsed]));
  });
  const start = (event: MouseEvent) => setStartedAt(momentOf(event) - stoppedMs);
  const stop = useStop((now) => {
    if (startedAt === undefined) return;
    setStoppedMs(now - startedAt);
    setStartedAt(undefined);
  });
  const reset = () => {
    setStoppedMs(0);
    setLaps([]);
    setNaming(false);
  };

  return (
    <>
      <div className="card flex flex-col items-center gap-8 px-4 py-10 flat:gap-3 flat:py-2">
        <StopwatchReadout label={t('times.stopwatch')} startedAt={startedAt} stoppedMs={stoppedMs} />
        <div ref={buttons} className="grid w-full max-w-md scroll-my-4 grid-cols-2 gap-3">
          {startedAt === undefined ? (
            <>
              {/* The keys make them other buttons than those of the running clock, whose focus they would take over. */}
              <button
                key="start"
                type="button"
                className={`btn btn-go min-h-16 text-xl ${stoppedMs > 0 ? '' : 'col-span-2'}`}
                onClick={start}
              >
                Start
              </button>
              {stoppedMs > 0 && (
                <button key="reset" type="button" className="btn btn-outline min-h-16 text-xl" onClick={onFirstTap(reset)}>
                  Reset
                </button>
              )}
            </>
          ) : (
            <>
              <button key="lap" type="button" data-times-taps className="btn btn-primary min-h-16 touch-pan-y text-xl" {...lap}>
                {t('times.lap')}
              </button>
              <button key="stop" type="button" className="btn btn-danger min-h-16 text-xl" {...stop}>
                {t('stopwatch.stop')}
              </button>
            </>
          )}
        </div>
      </div>

      {!running && laps.length > 0 && !naming && (
        <button type="button" className="btn btn-primary min-h-12 w-full" onClick={() => setNaming(true)}>
          {t('times.saveAsSession')}
        </button>
      )}
      {naming && (
        // What was typed there waits until the clock stands again.
        <div hidden={running} className="contents">
          <SaveLapsForm
            laps={measurements.map((measurement): Measurement[] => [measurement])}
            namesLabel={t('times.stepNamesPerLap')}
            onCancel={() => setNaming(false)}
            onSaved={reset}
          />
        </div>
      )}
      {laps.length > 0 && (
        <section className="card p-4">
          <h2 className="font-bold">{t('times.lapTimes')}</h2>
          <ol className="mt-2 tabular-nums">
            {measurements.map(({ deltaMs, endMs }, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a lap is its place
              <li key={index} className="flex flex-wrap items-baseline justify-end gap-x-4 border-t border-line py-2">
                <span className="flex-1 text-soft">{t('times.lapNr', { nr: index + 1 })}</span>
                <span className="font-bold">{formatStopwatch(deltaMs)}</span>
                <span className="text-soft">{formatStopwatch(endMs)}</span>
              </li>
            ))}
          </ol>
        </section>
      )}
    </>
  );
}

interface StopwatchReadoutProps {
  label: string;
  startedAt: number | undefined;
  stoppedMs: number;
}

/** The only part that is drawn anew on every frame. Read aloud it is when it stands: a running one would never end. */
function StopwatchReadout({ label, startedAt, stoppedMs }: StopwatchReadoutProps) {
  const elapsed = useElapsed(startedAt) ?? stoppedMs;
  return (
    <div
      role="timer"
      aria-label={label}
      aria-live={startedAt === undefined ? 'polite' : 'off'}
      className="text-[min(18vw,8rem,25svh)] leading-none font-extrabold tabular-nums"
    >
      {formatStopwatch(elapsed)}
    </div>
  );
}
