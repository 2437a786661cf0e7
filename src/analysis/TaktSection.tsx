import { memo, useId, useState } from 'react';
import { ChartLegend } from '../charts/ChartLegend';
import { isWithin, RANGES } from '../db/ranges';
import { updateSession } from '../db/sessions';
import type { Session, Step } from '../db/types';
import { aboveTaktMs, sum } from '../figures/steps';
import { useDomainTranslation } from '../i18n/domain';
import { readDuration } from '../i18n/durations';
import { fieldText, formatRounded, formatSeconds } from '../i18n/format';
import { unitRoom } from '../ui/unitRoom';
import { useCommitOnLeaving } from '../ui/useCommitOnLeaving';
import { useFailureToast } from '../ui/useFailureToast';
import { FigureLine } from './FigureLine';
import { SectionChart, useSectionView } from './SectionChart';
import { timedSteps } from './sectionFigures';

/** The steps against the session's target takt time. Give it the session's id as its key: what is typed belongs to that session. */
export const TaktSection = memo(function TaktSection({ session, steps }: { session: Session; steps: Step[] }) {
  const { t } = useDomainTranslation('session');
  const { showsChart, toggle } = useSectionView('takt');
  const taktSec = session.targetTaktTimeSec ?? 0;
  const taktMs = taktSec * 1000;
  const timed = timedSteps(steps);
  const isOver = (ms: number) => taktMs > 0 && aboveTaktMs(ms, taktSec) > 0;
  const total = sum(timed.map(({ avgMs }) => avgMs));
  const scale = Math.max(1, taktMs, ...timed.map(({ avgMs }) => avgMs));
  const overCount = timed.filter(({ avgMs }) => isOver(avgMs)).length;

  return (
    <div>
      <TaktField session={session} />
      {timed.length === 0 ? (
        <p className="text-sm text-soft">{t('takt.noData')}</p>
      ) : (
        <>
          {toggle}
          {showsChart ? (
            <SectionChart chartType="bar" steps={steps} />
          ) : (
            <>
              {taktMs > 0 && (
                <TaktLabel position={taktMs / scale} text={t('takt.taktLabel', { value: formatRounded(taktSec, 2) })} />
              )}
              <ol>
                {timed.map(({ step, avgMs }) => (
                  <li key={step.id} className="unseen-skipped relative pb-3 [contain-intrinsic-size:auto_2.5rem]">
                    {/* Each row has its piece of the line, behind its texts. */}
                    {taktMs > 0 && (
                      <span className="absolute inset-y-0 border-l-2 border-dashed border-warn" style={inTrack(taktMs / scale)} />
                    )}
                    <p className={`flex justify-between gap-3 text-sm ${isOver(avgMs) ? 'font-semibold text-bad' : ''}`}>
                      <span className="relative min-w-0 break-words bg-card pr-1">
                        {step.nr}. {step.name}
                      </span>
                      <span className="relative flex-none bg-card pl-1 tabular-nums">{formatSeconds(avgMs)}</span>
                    </p>
                    <div className="mt-1 h-4 overflow-hidden rounded bg-raised">
                      <div
                        className={`h-full ${isOver(avgMs) ? 'bg-bad' : 'bg-good'}`}
                        style={{ width: `${(avgMs / scale) * 100}%` }}
                      />
                    </div>
                  </li>
                ))}
              </ol>
              <ChartLegend
                ruled
                entries={[
                  { color: 'var(--good)', label: t('takt.onTakt') },
                  { color: 'var(--bad)', label: t('takt.overTakt') },
                  ...(taktMs > 0 ? [{ color: 'var(--warn)', label: t('takt.taktTime'), line: true }] : []),
                ]}
              />
            </>
          )}
          <dl className="mt-4 text-sm">
            <FigureLine label={t('takt.totalCycleTime')}>{formatSeconds(total)}</FigureLine>
            {taktMs > 0 && (
              <>
                <FigureLine label={t('takt.targetTaktTimeLabel')} className="text-warn">
                  {formatSeconds(taktMs)}
                </FigureLine>
                <FigureLine label={t('takt.difference')} className={isOver(total) ? 'text-bad' : 'text-good'}>
                  {isOver(total) ? '+' : '-'}
                  {formatSeconds(Math.abs(total - taktMs))}
                </FigureLine>
                <FigureLine label={t('takt.stepsOverTakt')} className={overCount > 0 ? 'text-bad' : 'text-good'}>
                  {overCount} / {timed.length}
                </FigureLine>
              </>
            )}
          </dl>
        </>
      )}
    </div>
  );
});

/** Keeps the line within its row also at the far end: what lies outside of it isn't drawn. */
const inTrack = (position: number) => ({ left: `${position * 100}%`, translate: `-${position * 100}%` });

/** Names the line that crosses the bars. It stays inside the drawing at either end. */
function TaktLabel({ position, text }: { position: number; text: string }) {
  return (
    <p className="flex text-xs text-warn tabular-nums">
      <span className="whitespace-nowrap px-1" style={{ marginLeft: `${position * 100}%`, translate: `-${position * 100}%` }}>
        {text}
      </span>
    </p>
  );
}

/** Stores a target above 0 when the field is left or Enter is pressed. Without a number in it the field shows what is stored. */
function TaktField({ session }: { session: Session }) {
  const { t } = useDomainTranslation('session');
  const id = useId();
  const stored = session.targetTaktTimeSec;
  const [draft, setDraft] = useState<string | null>(null);
  const report = useFailureToast();

  // Each value typed is written, also one that the store seems to hold already: the value before it may be on its way.
  const commit = async () => {
    const seconds = readDuration(draft ?? '', 1);
    const isTaken = seconds !== undefined && isWithin(seconds, RANGES.targetTaktTimeSec);
    if (!isTaken) setDraft(null);
    if (!isTaken || seconds === 0) return;
    try {
      await updateSession(session.id, { targetTaktTimeSec: seconds });
      // What was typed since then is still to be stored.
      setDraft((typed) => (typed === draft ? null : typed));
    } catch {
      report();
    }
  };
  const input = useCommitOnLeaving(commit);

  return (
    <div className="mb-4 max-w-64">
      <label htmlFor={id} className="label">
        {t('takt.targetTaktTime')}
      </label>
      <div className="relative">
        <input
          ref={input}
          id={id}
          type="text"
          inputMode="decimal"
          autoComplete="off"
          className="field tabular-nums"
          style={{ paddingRight: unitRoom(t('takt.seconds')) }}
          placeholder={t('takt.placeholder')}
          value={draft ?? (stored && stored > 0 ? fieldText(stored) : '')}
          onChange={(event) => setDraft(event.target.value)}
          onBlur={commit}
          onKeyDown={(event) => event.key === 'Enter' && commit()}
        />
        <span aria-hidden="true" className="pointer-events-none absolute inset-y-0 right-3 flex items-center text-sm text-soft">
          {t('takt.seconds')}
        </span>
      </div>
    </div>
  );
}
