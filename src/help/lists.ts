/*
 * Chooses which questions, flow steps and history sections the help shows and turns them into
 * plain objects for the tabs to draw. Nothing is kept between calls: the texts are looked up each
 * time with the t that is passed in.
 */
import type { TFunction } from 'i18next';

export interface FaqItem {
  question: string;
  answer: string;
}

export interface FlowStep {
  nr: number;
  icon: string;
  title: string;
  body: string;
}

export interface HistorySection {
  title: string;
  body: string;
}

/** The texts shown, by the number under which the catalogs keep them. They hold more questions and sections than these. */
const QUESTIONS = [0, 1, 2, 3, 4, 5];
const SECTIONS = [0, 1, 2, 3];
/**
 * The number shown with a step comes from its place in this list, not from its catalog number, so
 * moving a row renumbers the steps without a change to the catalogs.
 */
const FLOW: readonly [texts: number, icon: string][] = [
  [0, 'clipboard'],
  [1, 'pencil'],
  [2, 'clock'],
  [3, 'trash'],
  [4, 'scale'],
  [5, 'chat'],
  [6, 'beaker'],
];

export function getFaqItems(t: TFunction): FaqItem[] {
  return QUESTIONS.map((texts) => ({
    question: t(`faq.${texts}.question`, { ns: 'help' }),
    answer: t(`faq.${texts}.answer`, { ns: 'help' }),
  }));
}

export function getFlowSteps(t: TFunction): FlowStep[] {
  return FLOW.map(([texts, icon], i) => ({
    nr: i + 1,
    icon,
    title: t(`flow.${texts}.title`, { ns: 'help' }),
    body: t(`flow.${texts}.body`, { ns: 'help' }),
  }));
}

export function getHistorySections(t: TFunction): HistorySection[] {
  return SECTIONS.map((texts) => ({
    title: t(`history.${texts}.title`, { ns: 'help' }),
    body: t(`history.${texts}.body`, { ns: 'help' }),
  }));
}
