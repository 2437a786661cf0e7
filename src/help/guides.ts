import type { TFunction } from 'i18next';

export interface GuideCard {
  icon: string;
  title: string;
  body: string;
  tip?: string;
  steps?: string[];
  isChallenge?: boolean;
}

export interface PageGuide {
  route: string | RegExp;
  headline: string;
  tagline: string;
  cards: GuideCard[];
  challenge: string;
}

interface GuideOutline {
  group: string;
  route: string | RegExp;
  /** One name for each card. */
  icons: readonly string[];
  /** The cards that list steps to follow. */
  howTo: readonly number[];
}

const OUTLINES: readonly GuideOutline[] = [
  {
    group: 'home',
    route: '/',
    icons: ['clipboard', 'magnifying-glass', 'inbox-arrow-down', 'plus', 'file-spreadsheet', 'device-floppy'],
    howTo: [3, 4, 5],
  },
  {
    group: 'session',
    route: /^\/session\//,
    icons: ['pencil', 'clock', 'trash', 'list-details', 'player-play', 'download'],
    howTo: [3, 4, 5],
  },
  { group: 'times', route: '/times', icons: ['stopwatch', 'player-play', 'device-floppy'], howTo: [1, 2] },
  {
    group: 'calculator',
    route: '/calculator',
    icons: ['scale', 'target', 'clock', 'pencil', 'exclamation-triangle', 'currency-dollar', 'clipboard-check', 'flag'],
    howTo: [6, 7],
  },
  {
    group: 'coaching',
    route: '/coaching',
    icons: ['question-mark', 'five-questions', 'arrow-path', 'player-play', 'compass', 'beaker', 'calendar', 'map'],
    howTo: [3, 4],
  },
  { group: 'analysis', route: '/analysis', icons: ['chart-bar', 'select', 'chart-line', 'adjustments'], howTo: [1, 3] },
  { group: 'privacy', route: '/privacy', icons: ['shield-lock', 'trash'], howTo: [1] },
];

/** The help of every page that has one, in the current language and work domain. */
export function getPageGuides(t: TFunction): PageGuide[] {
  const text = (key: string) => t(key, { ns: 'help' });
  return OUTLINES.map(({ group, route, icons, howTo }) => ({
    route,
    headline: text(`pages.${group}.headline`),
    tagline: text(`pages.${group}.tagline`),
    cards: icons.map((icon, i) => {
      const card = `pages.${group}.cards.${i}`;
      return {
        icon,
        title: text(`${card}.title`),
        body: text(`${card}.body`),
        tip: text(`${card}.tip`),
        steps: howTo.includes(i) ? readLines(t, `${card}.steps`) : undefined,
      };
    }),
    challenge: text(`pages.${group}.challenge`),
  }));
}

/**
 * The lines of a list, all from the one group that the key leads to: the administration's or the plain one of the current
 * language before any of another language. Looked up as a group, they would always be the plain ones.
 */
function readLines(t: TFunction, key: string): string[] | undefined {
  const { res, exactUsedKey, usedLng } = t(key, { ns: 'help', returnObjects: true, returnDetails: true });
  if (typeof res !== 'object') return undefined;
  return Object.keys(res).map((line) => t(`${exactUsedKey}.${line}`, { ns: 'help', lng: usedLng }));
}

export function findGuide(guides: readonly PageGuide[], path: string): PageGuide | undefined {
  return guides.find(({ route }) => (typeof route === 'string' ? route === path : route.test(path)));
}

/** The cards in the order in which they are shown, the challenge last. */
export function cardSequence(guide: PageGuide | undefined, t: TFunction): GuideCard[] {
  if (!guide) return [];
  const challenge = { icon: 'target', title: t('panel.challenge'), body: guide.challenge, isChallenge: true };
  return [...guide.cards, challenge];
}
