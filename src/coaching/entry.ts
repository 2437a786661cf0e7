import { type CustomKpiValue, type Measurability, REFLECTION_FIELDS, type Reflection, type ReflectionKpis } from '../db/types';
import { recordOf } from '../lib/records';
import { COACHING_QUESTIONS, SUB_QUESTION_HINT_COUNTS } from './questions';
import { type Answers, EMPTY_ANSWERS, EMPTY_MEASURABILITY } from './reflection';
import type { ReflectionInput } from './saveReflection';
import type { CustomKpiDef } from './settings';

export type SubQuestionMark = 'open' | 'checked' | 'na';

/** What is entered in a coaching. */
export interface EntryContent {
  answers: Answers;
  measurability: Measurability;
  kpis: ReflectionKpis;
  customKpis: CustomKpiValue[];
}

/** The coaching being worked on. */
export interface CoachingEntry extends EntryContent {
  /** Index of the question shown; -1 is the introduction. */
  current: number;
  marks: Record<keyof Answers, SubQuestionMark[]>;
  /** A key figure of the user's own whose definition is half-typed. */
  newKpi?: CustomKpiDef;
  /** The reflection being edited, with what is stored of it. */
  editing?: { id: number; date: string; stored: EntryContent };
  /** What was left half-written to edit this one, a new coaching or stored ones, the latest first. */
  waiting: readonly CoachingEntry[];
}

/** Every guiding question open. */
function initialSubQuestionMarks(): CoachingEntry['marks'] {
  return recordOf(REFLECTION_FIELDS, (key) => Array<SubQuestionMark>(SUB_QUESTION_HINT_COUNTS[key]).fill('open'));
}

export function emptyEntry(): CoachingEntry {
  return {
    answers: EMPTY_ANSWERS,
    measurability: EMPTY_MEASURABILITY,
    kpis: {},
    customKpis: [],
    current: -1,
    marks: initialSubQuestionMarks(),
    waiting: [],
  };
}

export type EntryAction =
  | { type: 'clear' }
  | { type: 'leave' }
  | { type: 'takeBack'; entry: CoachingEntry }
  | { type: 'load'; reflection: Reflection }
  | { type: 'follow'; reflection: Reflection }
  | { type: 'forget'; id: number }
  | { type: 'goTo'; question: number }
  | { type: 'answer'; text: string }
  | { type: 'mark'; subQuestion: number; mark: SubQuestionMark }
  | { type: 'restart' }
  | { type: 'change'; changes: Partial<Pick<CoachingEntry, 'measurability' | 'kpis' | 'customKpis' | 'newKpi'>> };

export function entryReducer(entry: CoachingEntry, action: EntryAction): CoachingEntry {
  const key = COACHING_QUESTIONS[entry.current]?.key;
  switch (action.type) {
    case 'clear':
      return emptyEntry();
    case 'leave':
      return nextWaiting(entry);
    case 'takeBack':
      return { ...action.entry, waiting: withWaiting(entry) };
    case 'load':
      return loadedEntry(action.reflection, entry);
    case 'follow':
      return followStored(entry, action.reflection);
    case 'forget':
      return { ...entry, waiting: entry.waiting.filter(({ editing }) => editing?.id !== action.id) };
    case 'goTo':
      return { ...entry, current: action.question };
    case 'restart':
      return { ...entry, current: 0, marks: initialSubQuestionMarks() };
    case 'change':
      return { ...entry, ...action.changes };
    case 'answer':
      return key ? { ...entry, answers: { ...entry.answers, [key]: action.text } } : entry;
    case 'mark':
      return key ? { ...entry, marks: { ...entry.marks, [key]: toggled(entry.marks[key], action) } } : entry;
  }
}

function nextWaiting({ waiting: [next, ...others] }: CoachingEntry): CoachingEntry {
  return next ? { ...next, waiting: others } : emptyEntry();
}

/** What is half-written when another coaching takes the place of this one. */
function withWaiting(entry: CoachingEntry): readonly CoachingEntry[] {
  return isUnsaved(entry) ? [{ ...entry, waiting: [] }, ...entry.waiting] : entry.waiting;
}

/** A tap on a stored coaching must not cost what is half-written, be it a new one, another stored one or this one. */
function loadedEntry(reflection: Reflection, before: CoachingEntry): CoachingEntry {
  const waiting = withWaiting(before);
  const halfWritten = waiting.find(({ editing }) => editing?.id === reflection.id);
  const others = waiting.filter((entry) => entry !== halfWritten);
  if (halfWritten) return { ...followStored(halfWritten, reflection), current: 0, waiting: others };
  const stored = contentOf(reflection);
  const editing = { id: reflection.id, date: reflection.date, stored };
  return { ...stored, current: 0, marks: before.marks, editing, waiting: others };
}

export function contentOf(reflection: Reflection): EntryContent {
  return {
    answers: recordOf(REFLECTION_FIELDS, (field) => reflection[field]),
    measurability: { ...EMPTY_MEASURABILITY, ...reflection.measurability },
    kpis: reflection.kpis ?? {},
    customKpis: reflection.customKpis ?? [],
  };
}

/** What was changed meanwhile, in the table or another window, must not be saved over; what was entered here stays. */
function followStored(entry: CoachingEntry, reflection: Reflection): CoachingEntry {
  const { editing } = entry;
  if (editing?.id !== reflection.id) return entry;
  const earlier = editing.stored;
  const stored = contentOf(reflection);
  const customKpis = unlessChanged(byName(entry.customKpis), byName(earlier.customKpis), byName(stored.customKpis));
  return {
    ...entry,
    answers: unlessChanged(entry.answers, earlier.answers, stored.answers),
    measurability: unlessChanged(entry.measurability, earlier.measurability, stored.measurability),
    kpis: unlessChanged(entry.kpis, earlier.kpis, stored.kpis),
    customKpis: Object.values(customKpis),
    editing: { ...editing, stored },
  };
}

function byName(customKpis: CustomKpiValue[]): Record<string, CustomKpiValue> {
  return Object.fromEntries(customKpis.map((kpi) => [kpi.name, kpi]));
}

/** The later values, but the present one where it is no longer the earlier one. */
function unlessChanged<T extends object>(present: T, earlier: T, later: T): T {
  const keys = Object.keys({ ...later, ...present }) as (keyof T)[];
  const values = keys.map((key) => [key, (present[key] === earlier[key] ? later : present)[key]]);
  return Object.fromEntries(values.filter(([, value]) => value !== undefined)) as T;
}

/** Whether both hold the same answers and figures. */
export function saysTheSame(a: EntryContent, b: EntryContent): boolean {
  const [one, other] = [a, b].map(({ answers, measurability, kpis, customKpis }) =>
    JSON.stringify([answers, measurability, kpis, customKpis]),
  );
  return one === other;
}

/** Whether something was entered that is not stored; in live mode that is figures alone. */
export function isUnsaved(entry: CoachingEntry): boolean {
  const { editing, answers, measurability, kpis, customKpis, newKpi } = entry;
  if (newKpi) return true;
  if (editing) return !saysTheSame(entry, editing.stored);
  const hasFigures = [...Object.values(measurability), ...Object.keys(kpis), ...customKpis].some(Boolean);
  return hasFigures || answeredCount(answers) > 0;
}

/** A mark that is set again is taken back. */
function toggled(marks: SubQuestionMark[], { subQuestion, mark }: { subQuestion: number; mark: SubQuestionMark }) {
  return marks.map((before, i) => (i !== subQuestion ? before : before === mark ? 'open' : mark));
}

export function isAnswered(answer: string): boolean {
  return answer.trim() !== '';
}

export function answeredCount(answers: Answers): number {
  return REFLECTION_FIELDS.filter((key) => isAnswered(answers[key])).length;
}

/** What is saved of an entry: only the parts that say something. An edited reflection keeps its day. */
export function toReflectionInput(entry: CoachingEntry, today: string, sessionId?: number): ReflectionInput {
  const { answers, measurability, kpis, customKpis, editing } = entry;
  return {
    ...answers,
    date: editing?.date ?? today,
    ...(sessionId && { sessionId }),
    ...(measurability.isNumerical && { measurability }),
    ...(Object.values(kpis).some(Boolean) && { kpis }),
    ...(customKpis.length > 0 && { customKpis }),
    ...(editing && { id: editing.id }),
  };
}
