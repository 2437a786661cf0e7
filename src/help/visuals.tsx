/*
 * Draws the visuals of the tutorial's slides: the choice of a work domain and six illustrations
 * that only show something. The illustrations keep no state, and those with several parts draw
 * them from a constant that stands before the component. Their words come from the onboarding
 * catalogs, while sample figures and colours are fixed here. The picker alone reacts to a press,
 * and it leaves the consequences to its parent.
 */
import { IconArrowRight, IconBuildingFactory2, IconBuildingSkyscraper, IconShieldCheck } from '@tabler/icons-react';
import { useTranslation } from 'react-i18next';
import type { MudaType } from '../db/types';
import { useDomain, type WorkDomain } from '../i18n/domain';
import { formatPercent, formatStopwatch } from '../i18n/format';

/**
 * With "as const" the domains keep their literal types, so onPick accepts them as a WorkDomain and
 * a misspelt one does not compile.
 */
const DOMAINS = [
  { domain: 'production', icon: IconBuildingFactory2, label: 'slides.0.pickProduction' },
  { domain: 'administration', icon: IconBuildingSkyscraper, label: 'slides.0.pickAdmin' },
] as const;

/**
 * The current domain is read only to mark its button. A press is passed on without being stored
 * here, even on the button already marked, so a reader who is content with the present domain can
 * confirm it and move on.
 */
export function DomainPicker({ onPick }: { onPick: (domain: WorkDomain) => void }) {
  const { t } = useTranslation('onboarding');
  const { domain: current } = useDomain();
  return (
    <div className="fit-columns gap-3">
      {DOMAINS.map(({ domain, icon: Glyph, label }) => (
        <button
          key={domain}
          type="button"
          aria-pressed={domain === current}
          onClick={() => onPick(domain)}
          className={`domain flex min-h-28 flex-col items-center justify-center gap-2 rounded-card border-2 px-1.5 py-3 text-center text-sm font-semibold sm:text-base hover:border-primary ${domain === current ? 'border-primary bg-primary/10 text-primary' : 'border-line text-soft'}`}
        >
          <Glyph size={32} stroke={1.5} aria-hidden />
          {t(label)}
        </button>
      ))}
    </div>
  );
}

/**
 * Four stages get three arrows, since each but the first brings the arrow in front of it. Stage
 * and arrow share one span and so wrap to a new line together. The class names are written out in
 * full because Tailwind finds them by searching the source as text; names put together from parts
 * would get no styles.
 */
const CYCLE_STAGES = [
  { label: 'modal.dadaCycle.vision', tint: 'border-blue-500/50 bg-blue-500/10' },
  { label: 'modal.dadaCycle.currentState', tint: 'border-slate-500/50 bg-slate-500/10' },
  { label: 'modal.dadaCycle.targetState', tint: 'border-primary bg-primary/20' },
  { label: 'modal.dadaCycle.experiment', tint: 'border-emerald-500/50 bg-emerald-500/10' },
];

export function DadaCycleVisual() {
  const { t } = useTranslation('onboarding');
  return (
    <div className="flex flex-col items-center gap-2">
      <div className="flex flex-wrap justify-center gap-x-0.5 gap-y-1">
        {CYCLE_STAGES.map(({ label, tint }, i) => (
          <span key={label} className="flex items-center gap-0.5">
            {i > 0 && <IconArrowRight size={16} aria-hidden className="text-soft" />}
            <span className={`rounded-control border px-1.5 py-1 text-sm font-semibold ${tint}`}>{t(label)}</span>
          </span>
        ))}
      </div>
      <p className="text-sm text-soft">{t('modal.repeats')}</p>
    </div>
  );
}

/**
 * The length of this list sets the number of questions: five colours ask for the texts q1 to q5,
 * and a sixth would need a q6. The colours are also the React keys, so no two may be the same.
 */
const DIGIT_COLORS = ['text-primary', 'text-soft', 'text-warn', 'text-good', 'text-[var(--violet)]'];

export function CoachingQuestionsVisual() {
  const { t } = useTranslation('onboarding');
  return (
    <ol className="flex flex-col gap-2">
      {DIGIT_COLORS.map((color, i) => (
        <li key={color} className="flex items-center gap-3">
          <span className={`flex size-8 flex-none items-center justify-center rounded-full bg-raised font-bold ${color}`}>
            {i + 1}
          </span>
          {t(`modal.coachingQuestions.q${i + 1}`)}
        </li>
      ))}
    </ol>
  );
}

/**
 * Times in milliseconds: 134,300 is 2 minutes and 14.3 seconds. The shortest is marked by hand and
 * nothing compares them, so whoever changes the times must see to the mark as well. They serve as
 * React keys and must differ.
 */
const SAMPLE_CYCLES = [{ ms: 134_300 }, { ms: 118_100, isBest: true }, { ms: 128_700 }];

export function StopwatchVisual() {
  const { t } = useTranslation('onboarding');
  return (
    <div className="grid grid-cols-3 gap-2 text-center">
      {SAMPLE_CYCLES.map(({ ms, isBest }, i) => (
        <p key={ms}>
          <span className={`block font-mono text-xl font-bold sm:text-2xl ${isBest ? 'text-good' : 'text-primary'}`}>
            {formatStopwatch(ms).slice(0, -1)}
          </span>
          <span className="text-sm text-soft">{t(isBest ? 'modal.cycleStar' : 'modal.cycle', { nr: i + 1 })}</span>
        </p>
      ))}
    </div>
  );
}

/**
 * The share is a percentage that sets both the width of the bar and the figure beside it, so the
 * two always agree: 62 fills 62% of the track.
 */
const SAMPLE_STATES = [
  { label: 'modal.istLabel', share: 62, bar: 'from-red-500 to-amber-500', text: '' },
  { label: 'modal.zielLabel', share: 95, bar: 'from-emerald-500 to-cyan-500', text: 'text-good' },
];

/**
 * The div around each row has "contents" as its display, so its three spans become cells of the
 * one grid. Both rows then share their column widths, and the bars start and end at the same
 * places.
 */
export function IstZielVisual() {
  const { t } = useTranslation('onboarding');
  return (
    <div className="grid grid-cols-[auto_1fr_auto] items-center gap-2">
      {SAMPLE_STATES.map(({ label, share, bar, text }) => (
        <div key={label} className="contents">
          <span className="text-sm font-semibold">{t(label)}</span>
          <span className="h-3 overflow-hidden rounded-full bg-raised">
            <span className={`block h-full rounded-full bg-linear-to-r ${bar}`} style={{ width: `${share}%` }} />
          </span>
          <span className={`text-right font-bold tabular-nums ${text}`}>{formatPercent(share)}</span>
        </div>
      ))}
      <p className="col-span-full text-center text-sm text-soft">{t('modal.improvement')}</p>
    </div>
  );
}

/**
 * The Record type demands a colour for each MudaType. They must be written with six digits,
 * because two more are appended for the opacity: #f59e0b becomes #f59e0b22 for the background,
 * about 13%, and #f59e0b60 for the border, about 38%. A colour name or a three-digit form would
 * give an invalid value there.
 */
const WASTE_CHIPS: Record<MudaType, string> = {
  waiting: '#f59e0b',
  transport: '#3b82f6',
  overproduction: '#8b5cf6',
  defects: '#ef4444',
  motion: '#10b981',
  inventory: '#f97316',
  overprocessing: '#ec4899',
};

/**
 * The chips stand in the order in which the colours are written, and each name completes a
 * translation key, such as modal.mudaTypes.waiting.
 */
export function MudaListVisual() {
  const { t } = useTranslation('onboarding');
  return (
    <ul className="flex flex-wrap justify-center gap-2">
      {Object.entries(WASTE_CHIPS).map(([type, color]) => (
        <li
          key={type}
          className="rounded-full border px-3 py-1 text-sm font-semibold"
          // The plain colour would be too pale to read.
          style={{ color: `color-mix(in srgb, ${color} 45%, var(--ink))`, background: `${color}22`, borderColor: `${color}60` }}
        >
          {t(`modal.mudaTypes.${type}`)}
        </li>
      ))}
    </ul>
  );
}

/**
 * Decoration only: the icon is hidden from screen readers, and the slide's own text carries the
 * meaning.
 */
export function ShieldVisual() {
  return (
    <div className="mx-auto flex size-24 items-center justify-center rounded-card border border-good/50 bg-good/10 text-good">
      <IconShieldCheck size={56} stroke={1.5} aria-hidden />
    </div>
  );
}
