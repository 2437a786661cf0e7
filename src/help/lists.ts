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

/** The catalogs hold more questions and sections than the panel shows. */
const SHOWN_QUESTIONS = 6;
const SHOWN_SECTIONS = 4;
const FLOW_ICONS = ['clipboard', 'pencil', 'clock', 'trash', 'scale', 'chat', 'beaker'];

export function getFaqItems(t: TFunction): FaqItem[] {
  return Array.from({ length: SHOWN_QUESTIONS }, (_, i) => ({
    question: t(`faq.${i}.question`, { ns: 'help' }),
    answer: t(`faq.${i}.answer`, { ns: 'help' }),
  }));
}

export function getFlowSteps(t: TFunction): FlowStep[] {
  return FLOW_ICONS.map((icon, i) => ({
    nr: i + 1,
    icon,
    title: t(`flow.${i}.title`, { ns: 'help' }),
    body: t(`flow.${i}.body`, { ns: 'help' }),
  }));
}

export function getHistorySections(t: TFunction): HistorySection[] {
  return Array.from({ length: SHOWN_SECTIONS }, (_, i) => ({
    title: t(`history.${i}.title`, { ns: 'help' }),
    body: t(`history.${i}.body`, { ns: 'help' }),
  }));
}
