import { memo, type ReactNode, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { formatSeconds } from '../i18n/format';
import { cycleLook } from './gradients';
import type { RecordedLap, RecorderProgress } from './types';
import { useTap } from './useTap';

const TAP_FLASH_MS = 150;

interface TapSurfaceProps {
  progress: RecorderProgress;
  paused: boolean;
  steps: number;
  cycles: number;
  className: string;
  /** Takes the clock's reading at the tap, tells whether it was accepted. */
  onTap: (now: number) => boolean;
  /** The running times. */
  children: ReactNode;
}

/** The large panel that is tapped whenever a step ends. */
export function TapSurface({ progress, paused, steps, cycles, className, onTap, children }: TapSurfaceProps) {
  const { t, i18n } = useTranslation('recording');
  const flash = useRef<HTMLSpanElement>(null);
  const tap = useTap((now) => {
    // The next step comes first, the flash one frame behind it.
    if (onTap(now)) requestAnimationFrame(() => flash.current?.animate?.({ opacity: [0.4, 0] }, TAP_FLASH_MS));
  });

  return (
    <button
      type="button"
      aria-label={t('recorder.nextStepAria')}
      data-times-taps
      className={`recorder-surface w-full ${className}`}
      style={cycleLook(progress.cycleIndex)}
      {...tap}
    >
      <ProgressBar done={progress.cycles.length} planned={cycles} />
      <span className="flex w-full justify-between gap-4 font-bold tabular-nums">
        <span>{t('recorder.cycleOf', { current: progress.cycleIndex + 1, total: cycles })}</span>
        <span>{t('recorder.stepOf', { current: progress.stepIndex + 1, total: steps })}</span>
      </span>
      {children}
      <StepDots count={steps} current={progress.stepIndex} />
      <span className="text-sm">{t(paused ? 'recorder.pausedHint' : 'recorder.tapHint')}</span>
      <LapChips key={i18n.language} laps={progress.currentLaps} />
      {/* A layer of its own: to brighten the panel itself would paint all of it anew, at the very moment of the tap. */}
      <span ref={flash} className="pointer-events-none absolute inset-0 bg-white opacity-0 will-change-[opacity]" />
    </button>
  );
}

export function ProgressBar({ done, planned }: { done: number; planned: number }) {
  return (
    <span className="absolute inset-x-0 top-0 h-1.5 bg-black/30">
      <span className="block h-full bg-white/90" style={{ width: `${Math.min(100, (done / planned) * 100)}%` }} />
    </span>
  );
}

/** From this many steps on the dots are small, so that they keep to a few lines. */
const MANY_STEPS = 20;

/** The dot of the current step is one element that wanders through the others: its pulse never begins anew at a tap. */
const StepDots = memo(function StepDots({ count, current }: { count: number; current: number }) {
  return (
    <span className={`recorder-dots ${count > MANY_STEPS ? 'recorder-dots-many' : ''}`}>
      <span data-step="current" style={{ order: 2 * current - 1 }} />
      {Array.from({ length: count - 1 }, (_, other) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place among the others
        <span key={other} data-step={other < current ? 'done' : 'ahead'} style={{ order: 2 * other }} />
      ))}
    </span>
  );
});

/** One line: where the laps need more, the latest ones show. */
const LapChips = memo(function LapChips({ laps }: { laps: readonly RecordedLap[] }) {
  return (
    <span className="recorder-laps">
      {laps.map((lap, step) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a chip is a step's place
        <span key={step}>
          {step + 1}: {lap.deltaMs ? formatSeconds(lap.deltaMs) : '—'}
        </span>
      ))}
    </span>
  );
});
