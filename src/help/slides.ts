import type { TFunction } from 'i18next';

export type OnboardingVisual =
  'domain-picker' | 'dada-cycle' | 'coaching-questions' | 'stopwatch' | 'ist-ziel' | 'muda-list' | 'shield';

interface OnboardingSlide {
  icon: string;
  title: string;
  body: string;
  detail?: string;
  disclaimer?: string;
  visual?: OnboardingVisual;
}

interface SlideOutline {
  /** Where its texts stand in the catalogs, whatever its place in the tutorial. */
  texts: string;
  icon: string;
  visual?: OnboardingVisual;
  extras?: readonly ('detail' | 'disclaimer')[];
}

const OUTLINES: readonly SlideOutline[] = [
  { texts: 'slides.0', icon: 'building', visual: 'domain-picker' },
  { texts: 'slides.1', icon: 'arrow-path', visual: 'dada-cycle', extras: ['detail', 'disclaimer'] },
  { texts: 'slides.2', icon: 'chat', visual: 'coaching-questions' },
  { texts: 'slides.3', icon: 'clock', visual: 'stopwatch', extras: ['detail'] },
  { texts: 'slides.4', icon: 'target', visual: 'ist-ziel', extras: ['detail'] },
  { texts: 'slides.5', icon: 'chart-bar', visual: 'muda-list', extras: ['detail'] },
  { texts: 'slides.6', icon: 'shield-check', visual: 'shield', extras: ['detail'] },
  // Where to find the tutorial again stands below it, with its box.
  { texts: 'slides.7', icon: 'rocket' },
];

/** The tutorial in the current language and work domain. */
export function getOnboardingSlides(t: TFunction): OnboardingSlide[] {
  return OUTLINES.map(({ texts, icon, visual, extras = [] }) => {
    const text = (field: string) => t(`${texts}.${field}`, { ns: 'onboarding' });
    return {
      icon,
      visual,
      title: text('title'),
      body: text('body'),
      ...Object.fromEntries(extras.map((field) => [field, text(field)])),
    };
  });
}
