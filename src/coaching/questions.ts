import type { TFunction } from 'i18next';
import type { CoachingQuestionKey } from '../db/types';
import { formatDay } from '../i18n/format';

/** The five questions in their order. */
export const COACHING_QUESTIONS = [
  { key: 'targetState', nr: 1, hasMeasurabilityCheck: false },
  { key: 'currentState', nr: 2, hasMeasurabilityCheck: true },
  { key: 'obstacles', nr: 3, hasMeasurabilityCheck: false },
  { key: 'nextExperiment', nr: 4, hasMeasurabilityCheck: false },
  { key: 'learnings', nr: 5, hasMeasurabilityCheck: false },
] as const satisfies { key: CoachingQuestionKey; nr: number; hasMeasurabilityCheck: boolean }[];

export const SUB_QUESTION_HINT_COUNTS: Record<CoachingQuestionKey, number> = {
  targetState: 5,
  currentState: 5,
  obstacles: 4,
  nextExperiment: 4,
  learnings: 4,
};

/** How many lines of speech each of a question's coach tips offers. */
const COACH_TIP_RHETORIC_COUNTS: Record<CoachingQuestionKey, number[]> = {
  targetState: [4, 4, 3, 3, 4],
  currentState: [3, 4, 3, 4, 3],
  obstacles: [4, 4, 3, 4, 3],
  nextExperiment: [3, 4, 3, 4, 3],
  learnings: [3, 3, 4, 4, 3],
};

export const COACHING_INTRO_ITEMS = [
  'whatFor',
  'howDetailed',
  'whatBenefit',
  'patience',
  'bestPractices',
  'targetFirst',
] as const;

export interface CoachingQuestion {
  key: CoachingQuestionKey;
  nr: number;
  hasMeasurabilityCheck: boolean;
  question: string;
  subtext: string;
  placeholder: string;
  /** The guiding questions. */
  subQuestions: string[];
}

/** The questions with their texts. Here and below `t` must look up in the namespace "coaching". */
export function buildCoachingQuestions(t: TFunction): CoachingQuestion[] {
  return COACHING_QUESTIONS.map((entry, i) => ({
    ...entry,
    question: t(`questions.${i}.question`),
    subtext: t(`questions.${i}.subtext`),
    placeholder: t(`questions.${i}.placeholder`),
    subQuestions: lines(t, `questions.${i}.subQuestions`, SUB_QUESTION_HINT_COUNTS[entry.key]),
  }));
}

/** Which coaching it is, and how far. */
export function progressText({ current, editing }: { current: number; editing?: { date: string } }, t: TFunction): string {
  const place = { step: Math.max(1, current + 1), total: COACHING_QUESTIONS.length };
  return editing ? t('page.editingProgress', { ...place, date: formatDay(editing.date) }) : t('page.newProgress', place);
}

/** What each guiding question of a question aims at. */
export function buildSubQuestionHints(t: TFunction, key: CoachingQuestionKey): string[] {
  return lines(t, `subQHints.${key}`, SUB_QUESTION_HINT_COUNTS[key]);
}

export interface CoachTip {
  /** Advice to the coach. */
  teaser: string;
  /** What the coach can say. */
  rhetoric: string[];
}

/** The coach tips of a question: one for each guiding question, in their order, and sometimes one more. */
export function buildCoachTips(t: TFunction, key: CoachingQuestionKey): CoachTip[] {
  return COACH_TIP_RHETORIC_COUNTS[key].map((count, tip) => ({
    teaser: t(`coachTips.${key}.${tip}.teaser`),
    rhetoric: lines(t, `coachTips.${key}.${tip}.rhetoric`, count),
  }));
}

/** The lines of a list in the catalog. */
function lines(t: TFunction, path: string, count: number): string[] {
  return Array.from({ length: count }, (_, i) => t(`${path}.${i}`));
}
