/*
 * Leads through the tutorial in a dialog, where one index decides which slide is drawn. The
 * buttons, the dots, the arrow keys and the choice of a domain all change that index, partly
 * through a shared function that keeps it within the slides. The texts are read again at each
 * render, so a domain chosen on the way can change the slides that follow. At the end the caller
 * learns through one flag whether the reader wants to see the tutorial again.
 */
import { IconX } from '@tabler/icons-react';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useDomain, useDomainTranslation } from '../i18n/domain';
import { Dialog } from '../ui/Dialog';
import { IconButton } from '../ui/IconButton';
import { onFirstTap } from '../ui/onFirstTap';
import { DotNav } from './DotNav';
import { HelpIcon } from './HelpIcon';
import { getOnboardingSlides, type OnboardingVisual } from './slides';
import { useNewView } from './useNewView';
import {
  CoachingQuestionsVisual,
  DadaCycleVisual,
  DomainPicker,
  IstZielVisual,
  MudaListVisual,
  ShieldVisual,
  StopwatchVisual,
} from './visuals';
import './help.css';

interface OnboardingModalProps {
  open: boolean;
  /** Tells whether the tutorial shall stay away at the next start. */
  onClose: (dontShowAgain: boolean) => void;
}

export function OnboardingModal({ open, onClose }: OnboardingModalProps) {
  // Returning null unmounts the tutorial, and with it go the slide number and the tick in the box.
  // The next opening starts at the first slide.
  return open ? <Tutorial onClose={onClose} /> : null;
}

/**
 * Visuals that take no props, by the name that a slide gives. The domain picker needs a callback
 * and is drawn on its own. For each of the other names the Record type demands an entry, so a new
 * visual without a component does not compile.
 */
const FIXED_VISUALS: Record<Exclude<OnboardingVisual, 'domain-picker'>, () => ReactNode> = {
  'dada-cycle': DadaCycleVisual,
  'coaching-questions': CoachingQuestionsVisual,
  stopwatch: StopwatchVisual,
  'ist-ziel': IstZielVisual,
  'muda-list': MudaListVisual,
  shield: ShieldVisual,
};

function Tutorial({ onClose }: { onClose: (dontShowAgain: boolean) => void }) {
  const { t } = useDomainTranslation('onboarding');
  const { setDomain } = useDomain();
  const [current, setCurrent] = useState(0);
  const [dontShowAgain, setDontShowAgain] = useState(false);
  // Sits on the outer div, which stays in place, while the keyed one inside it is replaced with
  // each slide.
  const content = useRef<HTMLDivElement>(null);
  const slides = getOnboardingSlides(t);
  const slide = slides[current];
  const isLast = current === slides.length - 1;
  // Leaving early reports false even if the box is ticked. The tick counts only with the button on
  // the last slide.
  const dismiss = () => onClose(false);
  /** Counts from the slide that the last press led to, which may not be drawn yet. */
  const turn = (step: 1 | -1) =>
    setCurrent((from) => {
      // On the picker's slide a step forward does nothing, because there the choice of a domain
      // leads on. The dots set the index directly and are not held back by this.
      const isChoice = slides[from]?.visual === 'domain-picker';
      // Beyond either end there is no slide, so the index stays: with eight slides, 7 + 1 finds
      // nothing and 7 remains.
      return slides[from + step] && !(isChoice && step > 0) ? from + step : from;
    });
  useArrowKeys(turn);
  useNewView(content, String(current));
  // Has to come after the hooks above, since React expects the same hooks at every render.
  if (!slide) return null;

  // Undefined for a slide without a visual as well as for the picker, so nothing is drawn twice.
  const Visual = slide.visual && slide.visual !== 'domain-picker' ? FIXED_VISUALS[slide.visual] : undefined;
  return (
    <Dialog
      label={t('tutorialAria')}
      onClose={dismiss}
      backdropClassName="z-50 bg-black/70! backdrop-blur-sm"
      className="tutorial animate-[helpFadeUp_250ms_ease_both] pb-0! sm:pb-0!"
    >
      <header className="flex items-start justify-between gap-3">
        <div>
          <p className="text-xs font-semibold tracking-wide text-soft uppercase">{t('modal.title')}</p>
          <h2 className="text-sm font-semibold tabular-nums">
            {current + 1} / {slides.length}
          </h2>
        </div>
        <IconButton icon={IconX} label={t('modal.closeTutorial')} className="btn-plain -mt-2 -mr-2" onClick={dismiss} />
      </header>

      <div ref={content}>
        <div key={current} className="flex animate-[helpFadeUp_200ms_ease_both] flex-col gap-4 pt-3 pb-4">
          <span className="slide-icon text-primary empty:hidden">
            <HelpIcon name={slide.icon} size={40} />
          </span>
          <h3 tabIndex={-1} className="text-xl font-bold outline-none">
            {slide.title}
          </h3>
          <p className="leading-relaxed">{slide.body}</p>
          {slide.visual === 'domain-picker' && (
            <DomainPicker
              onPick={(domain) => {
                setDomain(domain);
                // Sets the index itself, as turn would refuse to step forward from this slide.
                setCurrent(current + 1);
              }}
            />
          )}
          {Visual && <Visual />}
          {slide.detail && (
            <p className="border-l-2 border-accent pl-3 text-sm leading-relaxed whitespace-pre-line text-soft">{slide.detail}</p>
          )}
          {slide.disclaimer && <p className="text-xs text-soft">{slide.disclaimer}</p>}
        </div>
      </div>

      {/* In a window of few lines it would leave the text no room. */}
      <footer className="bottom-0 -mx-4 flex flex-col gap-2 border-t border-line bg-card px-4 pt-2 pb-[max(--spacing(4),env(safe-area-inset-bottom))] sm:-mx-6 sm:px-6 [@media(height>=20rem)]:sticky">
        {isLast && (
          <div className="flex w-full flex-col">
            <label className="flex min-h-11 items-center gap-3">
              <input
                type="checkbox"
                checked={dontShowAgain}
                onChange={(event) => setDontShowAgain(event.target.checked)}
                className="size-5 accent-fill-primary"
              />
              {t('modal.dontShowAgain')}
            </label>
            <p className="text-sm text-soft">{t('modal.helpHint')}</p>
          </div>
        )}
        <DotNav
          label={t('modal.slideNav')}
          names={slides.map((_, i) => t('modal.slide', { nr: i + 1 }))}
          current={current}
          onSelect={setCurrent}
        />
        {current > 0 && (
          <div className="flex gap-2">
            <button type="button" className="btn btn-outline" onClick={() => turn(-1)}>
              {t('modal.back')}
            </button>
            {/* Two buttons: a second press meant for the way on must not close the tutorial. */}
            {isLast ? (
              <button key="finish" type="button" className="btn btn-go flex-1" onClick={onFirstTap(() => onClose(dontShowAgain))}>
                {t('modal.letsGo')}
              </button>
            ) : (
              <button key="next" type="button" className="btn btn-primary flex-1" onClick={() => turn(1)}>
                {t('modal.next')}
              </button>
            )}
          </div>
        )}
      </footer>
    </Dialog>
  );
}

/** Calls back with 1 for the right arrow key and with -1 for the left one, wherever the focus is. */
function useArrowKeys(onArrow: (step: 1 | -1) => void) {
  // Holds the callback of the latest render. The listener below is registered just once and would
  // otherwise go on calling the function of the first render, with the slides in the language and
  // domain of that time.
  const latest = useRef(onArrow);
  latest.current = onArrow;
  useEffect(() => {
    const hear = (event: KeyboardEvent) => {
      // With Alt or the command key they belong to the browser.
      if (event.altKey || event.ctrlKey || event.metaKey) return;
      if (event.key === 'ArrowRight') latest.current(1);
      if (event.key === 'ArrowLeft') latest.current(-1);
    };
    window.addEventListener('keydown', hear);
    // Without this, a closed tutorial would go on listening, and after the next opening two
    // listeners would answer each key.
    return () => window.removeEventListener('keydown', hear);
  }, []);
}
