import type { TFunction } from 'i18next';

export type OnboardingVisual =
  'domain-picker' | 'dada-cycle' | 'coaching-questions' | 'stopwatch' | 'ist-ziel' | 'muda-list' | 'shield';

export interface OnboardingSlide {
  icon: string;
  title: string;
  body: string;
  detail?: string;
  disclaimer?: string;
  visual?: OnboardingVisual;
}

interface SlideOutline {
  icon: string;
  visual?: OnboardingVisual;
  extras?: readonly ('detail' | 'disclaimer')[];
}

const OUTLINES: readonly SlideOutline[] = [
  { icon: 'building', visual: 'domain-picker' },
  { icon: 'arrow-path', visual: 'dada-cycle', extras: ['detail', 'disclaimer'] },
  { icon: 'chat', visual: 'coaching-questions' },
  { icon: 'clock', visual: 'stopwatch', extras: ['detail'] },
  { icon: 'target', visual: 'ist-ziel', extras: ['detail'] },
  { icon: 'chart-bar', visual: 'muda-list', extras: ['detail'] },
  { icon: 'shield-check', visual: 'shield', extras: ['detail'] },
  { icon: 'rocket', extras: ['detail'] },
];

/** The tutorial in the current language and work domain. */
export function getOnboardingSlides(t: TFunction): OnboardingSlide[] {
  return OUTLINES.map(({ icon, visual, extras = [] }, i) => {
    const text = (field: string) => t(`slides.${i}.${field}`, { ns: 'onboarding' });
    return {
      icon,
      visual,
      title: text('title'),
      body: text('body'),
      ...Object.fromEntries(extras.map((field) => [field, text(field)])),
    };
  });
}
