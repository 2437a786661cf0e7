import type { TFunction } from 'i18next';

export interface GuideCard {
  icon: string;
  title: string;
  body: string;
  tip?: string;
  steps?: string[];
  isChallenge?: boolean;
}

interface PageGuide {
  route: string | RegExp;
  headline: string;
  tagline: string;
  cards: GuideCard[];
  challenge: string;
}

/** The number under which the catalogs keep the card's texts, and its icon. */
type CardOutline = [texts: number, icon: string];

interface GuideOutline {
  group: string;
  route: string | RegExp;
  /** In the order in which they are shown. */
  cards: readonly CardOutline[];
}

const OUTLINES: readonly GuideOutline[] = [
  {
    group: 'home',
    route: '/',
    cards: [
      [0, 'clipboard'],
      [1, 'magnifying-glass'],
      [2, 'inbox-arrow-down'],
      [3, 'plus'],
      [4, 'file-spreadsheet'],
      [5, 'device-floppy'],
    ],
  },
  {
    group: 'session',
    route: /^\/session\//,
    cards: [
      [0, 'pencil'],
      [1, 'clock'],
      [2, 'trash'],
      [3, 'list-details'],
      [4, 'player-play'],
      [5, 'download'],
    ],
  },
  {
    group: 'times',
    route: '/times',
    cards: [
      [0, 'stopwatch'],
      [1, 'player-play'],
      [2, 'device-floppy'],
    ],
  },
  {
    group: 'calculator',
    route: '/calculator',
    cards: [
      [0, 'scale'],
      [1, 'target'],
      [2, 'clock'],
      [3, 'pencil'],
      [4, 'exclamation-triangle'],
      [5, 'currency-dollar'],
      [6, 'clipboard-check'],
      [7, 'flag'],
    ],
  },
  {
    group: 'coaching',
    route: '/coaching',
    cards: [
      [0, 'question-mark'],
      [1, 'five-questions'],
      [2, 'arrow-path'],
      [3, 'player-play'],
      [4, 'compass'],
      [5, 'beaker'],
      [6, 'calendar'],
      [7, 'map'],
    ],
  },
  {
    group: 'analysis',
    route: '/analysis',
    cards: [
      [0, 'chart-bar'],
      [1, 'select'],
      [2, 'chart-line'],
      [3, 'adjustments'],
    ],
  },
  {
    group: 'privacy',
    route: '/privacy',
    cards: [
      [0, 'shield-lock'],
      [1, 'trash'],
    ],
  },
];

/** The help of every page that has one, in the current language and work domain. */
export function getPageGuides(t: TFunction): PageGuide[] {
  const text = (key: string) => t(key, { ns: 'help' });
  return OUTLINES.map(({ group, route, cards }) => ({
    route,
    headline: text(`pages.${group}.headline`),
    tagline: text(`pages.${group}.tagline`),
    cards: cards.map(([texts, icon]) => {
      const card = `pages.${group}.cards.${texts}`;
      return {
        icon,
        title: text(`${card}.title`),
        body: text(`${card}.body`),
        tip: text(`${card}.tip`),
        steps: readLines(t, `${card}.steps`),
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
