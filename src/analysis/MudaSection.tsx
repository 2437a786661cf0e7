import { memo, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { ChartLegend } from '../charts/ChartLegend';
import { useMudaTags } from '../db/live';
import { MUDA_TYPES, type MudaTag, type MudaType, type Step } from '../db/types';
import { formatPercent, labelled } from '../i18n/format';
import { useDraft } from '../ui/useDraft';
import { useFailureToast } from '../ui/useFailureToast';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import { getMudaTypeLabels, MUDA_COLORS } from '../ui/wasteTypes';
import { MarkButton } from './MarkButton';
import { summarizeWaste } from './sectionFigures';
import { restoreMark, toggleMark, writeMarkNote } from './wasteMarks';

export const MudaSection = memo(function MudaSection({ sessionId, steps }: { sessionId: number; steps: Step[] }) {
  const { t } = useTranslation('recording');
  const tags = useMudaTags(sessionId);
  const labels = useMemo(() => getMudaTypeLabels(t), [t]);
  const { offer, offers } = useRestoreOffers();
  if (steps.length === 0) return <p className="text-sm text-soft">{t('muda.noSteps')}</p>;
  return (
    <div>
      <h3 className="mb-2 font-semibold">{t('muda.markWaste')}</h3>
      <ol className="flex flex-col gap-2">
        {steps.map(({ id, nr, name }) => (
          <StepMarks
            key={id}
            sessionId={sessionId}
            stepId={id}
            nr={nr}
            name={name}
            tags={tags.filter(({ stepId }) => stepId === id)}
            labels={labels}
            onNoteGone={offer}
          />
        ))}
      </ol>
      {offers}
      <WasteSummary tags={tags} steps={steps} labels={labels} />
    </div>
  );
});

type Labels = Record<MudaType, string>;

interface StepMarksProps {
  sessionId: number;
  stepId: number;
  nr: number;
  name: string;
  tags: readonly MudaTag[];
  labels: Labels;
  onNoteGone: (note: string, restore: () => unknown) => void;
}

const sameTags = (a: readonly MudaTag[], b: readonly MudaTag[]) =>
  a.length === b.length && a.every((tag, i) => tag.type === b[i]?.type && tag.note === b[i]?.note);

/** The marks of one step. With many steps there are over a thousand buttons: only the step that changed is drawn again. */
const StepMarks = memo(
  function StepMarks({ sessionId, stepId, nr, name, tags, labels, onNoteGone }: StepMarksProps) {
    const { t } = useTranslation('recording');
    const report = useFailureToast();
    const tagOf = (type: MudaType) => tags.find((tag) => tag.type === type);

    const toggle = (type: MudaType) => {
      const mark = { sessionId, stepId, type };
      toggleMark(mark).then((gone) => gone && onNoteGone(gone, () => restoreMark(mark, gone)), report);
    };

    return (
      <li className="unseen-skipped rounded-control border border-line p-2 sm:p-3 [contain-intrinsic-size:auto_15rem] sm:[contain-intrinsic-size:auto_6rem]">
        <p className="mb-2 break-words text-sm">{name}</p>
        <div className="fit-columns gap-2">
          {MUDA_TYPES.map((type) => {
            const marked = tagOf(type) !== undefined;
            return (
              <MarkButton
                key={type}
                marked={marked}
                color={MUDA_COLORS[type]}
                aria-label={t(marked ? 'muda.removeFor' : 'muda.markFor', { type: labels[type], nr })}
                onClick={() => toggle(type)}
              >
                {labels[type]}
              </MarkButton>
            );
          })}
        </div>
        {MUDA_TYPES.map((type) => {
          const tag = tagOf(type);
          return tag && <MarkNote key={type} tag={tag} label={labels[type]} name={name} />;
        })}
      </li>
    );
  },
  (before, after) =>
    before.stepId === after.stepId &&
    before.sessionId === after.sessionId &&
    before.nr === after.nr &&
    before.name === after.name &&
    before.labels === after.labels &&
    sameTags(before.tags, after.tags),
);

function MarkNote({ tag, label, name }: { tag: MudaTag; label: string; name: string }) {
  const { t } = useTranslation('recording');
  const report = useFailureToast();
  const note = useDraft(tag.note ?? '', (typed) =>
    writeMarkNote(tag, typed).catch(() => {
      report();
      return false;
    }),
  );
  return (
    <label className="mt-2 flex items-center gap-2">
      <span aria-hidden="true" className="size-2.5 flex-none rounded-full" style={{ background: MUDA_COLORS[tag.type] }} />
      <span className="sr-only">{labelled(label, name)}</span>
      {/* A field has one line. */}
      <span className="hidden text-sm wrap-anywhere print:inline">{note.value}</span>
      <input className="field print:hidden" placeholder={t('muda.notePlaceholder', { type: label })} {...note} />
    </label>
  );
}

function WasteSummary({ tags, steps, labels }: { tags: readonly MudaTag[]; steps: readonly Step[]; labels: Labels }) {
  const { t } = useTranslation('recording');
  const { counts, affectedSteps, sharePct } = summarizeWaste(tags, steps);
  if (counts.length === 0) return null;
  const most = counts[0]?.count ?? 1;
  const isHigh = sharePct > 50;
  return (
    <section className="mt-6">
      <h3 className="mb-2 font-semibold">{t('muda.summary')}</h3>
      <ul className="flex flex-col gap-2 text-sm">
        {counts.map(({ type, count }) => (
          <li key={type}>
            <p className="flex justify-between">
              {labels[type]} <span className="font-semibold tabular-nums">{count}x</span>
            </p>
            <div className="mt-1 h-3 overflow-hidden rounded bg-raised">
              <div className="h-full" style={{ width: `${(count / most) * 100}%`, background: MUDA_COLORS[type] }} />
            </div>
          </li>
        ))}
      </ul>
      <p className="mt-4 flex justify-between gap-3 text-sm">
        {t('muda.affectedSteps')}
        <span className={`tabular-nums ${isHigh ? 'font-bold text-warn' : ''}`}>
          {affectedSteps} / {steps.length} ({formatPercent(sharePct)})
          {isHigh && <span className="sr-only"> — {t('muda.highWasteHint')}</span>}
        </span>
      </p>
      <ChartLegend ruled entries={MUDA_TYPES.map((type) => ({ color: MUDA_COLORS[type], label: labels[type] }))} />
    </section>
  );
}
