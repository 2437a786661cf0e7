/** Every key of the key-value store that the application writes. Deleting all data clears them all. */
export const STORAGE_KEYS = {
  language: 'quorvanta-language',
  domain: 'quorvanta-domain',
  darkMode: 'dada-dark-mode',
  onboarded: 'dada_onboarded_v1',
  calcState: 'dada-calc-state',
  calcLinkedSession: 'dada-calc-linked-session',
  calcRecording: 'quorvanta-calc-recording',
  coachingColumns: 'dada-coaching-columns',
  coachingDomain: 'dada-coaching-domain',
  /** Begins the key of every draft. */
  coachingDraft: 'quorvanta-coaching-draft',
  customKpiDefs: 'dada-custom-kpi-defs',
  dashboardLayout: 'dada-dashboard-layout',
  dashboardHidden: 'dada-dashboard-hidden',
  dashboardWidgets: 'dada-dashboard-widgets',
  dashboardKpiSelection: 'dada-dashboard-kpi-selection',
  analysisSectionOrder: 'dada_analysis_section_order',
  analysisSectionsCollapsed: 'dada_analysis_sections_collapsed',
  analysisSectionsHidden: 'dada_analysis_sections_hidden',
  analysisSectionWidths: 'dada_analysis_section_widths',
  analysisSessionId: 'dada_analysis_session_id',
  timesWidgetOrder: 'dada_times_widget_order_v2',
  /** Begins the key of everything that is on its way into the database, not only of laps. */
  unstoredLaps: 'quorvanta-unstored-laps',
  /** Only earlier versions wrote it. */
  runs: 'quorvanta-runs',
  typedTexts: 'quorvanta-typed-texts',
  autosaves: 'quorvanta-autosaves',
  /** When the database last took a copy. */
  copiedAt: 'quorvanta-copied-at',
} as const;

/** What a tab keeps for itself, from one reload to the next. */
export const TAB_KEYS = {
  reloadedForPage: 'quorvanta-reloaded-for-page',
  reloadedForParts: 'quorvanta-reloaded-for-parts',
  reloadedForTexts: 'quorvanta-reloaded-for-texts',
  reloadedForWorkbook: 'quorvanta-reloaded-for-workbook',
  reloadedForSheetTexts: 'quorvanta-reloaded-for-sheet-texts',
  notice: 'quorvanta-notice',
  helpAsked: 'quorvanta-help-asked',
  coachingDraft: 'quorvanta-own-draft',
} as const;

export type TabKey = (typeof TAB_KEYS)[keyof typeof TAB_KEYS];
type KeyOfMany = `${typeof STORAGE_KEYS.coachingDraft | typeof STORAGE_KEYS.unstoredLaps} ${string}`;
export type StorageKey = (typeof STORAGE_KEYS)[keyof typeof STORAGE_KEYS] | KeyOfMany | TabKey;

/** What is only on its way into the database, or was. */
const NOTES: readonly StorageKey[] = [
  STORAGE_KEYS.coachingDraft,
  STORAGE_KEYS.unstoredLaps,
  STORAGE_KEYS.runs,
  STORAGE_KEYS.typedTexts,
];

/** The database has a copy of everything else: this store reaches the disk late. */
export const COPIED_KEYS: readonly StorageKey[] = Object.values(STORAGE_KEYS).filter((key) => !NOTES.includes(key));

let tellOfChange = () => {};

/** Calls it after every change of what has a copy. */
export function followCopied(onChange: () => void): void {
  tellOfChange = onChange;
}

const tabKeys: readonly string[] = Object.values(TAB_KEYS);

/** Where site data is blocked, already asking for the store fails. */
const storeOf = (key: StorageKey) => (tabKeys.includes(key) ? sessionStorage : localStorage);

/** The keys in use that begin with this one. */
export function keysFrom(start: StorageKey): StorageKey[] {
  try {
    return Object.keys(localStorage).filter((key): key is StorageKey => key.startsWith(start));
  } catch {
    return [];
  }
}

/** The keys of all notes, in whichever window they were taken. */
export const noteKeys = () => NOTES.flatMap(keysFrom);

/** The stored text, or null where there is none or the store is refused. */
export function readText(key: StorageKey): string | null {
  try {
    return storeOf(key).getItem(key);
  } catch {
    return null;
  }
}

/** Stores the text; false when the store is full or refused. */
export function writeText(key: StorageKey, text: string): boolean {
  try {
    const store = storeOf(key);
    if (store.getItem(key) === text) return true;
    store.setItem(key, text);
    if (COPIED_KEYS.includes(key)) tellOfChange();
    return true;
  } catch {
    return false;
  }
}

export function removeKey(key: StorageKey): boolean {
  try {
    storeOf(key).removeItem(key);
    if (COPIED_KEYS.includes(key)) tellOfChange();
    return true;
  } catch {
    return false;
  }
}

/** The stored value, or undefined where there is none that can be read. What it holds is the caller's to check. */
export function readJson(key: StorageKey): unknown {
  const text = readText(key);
  if (text === null) return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export function writeJson(key: StorageKey, value: unknown): boolean {
  return writeText(key, JSON.stringify(value));
}
