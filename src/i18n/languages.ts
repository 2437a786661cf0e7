export interface LanguageOption {
  code: string;
  /** The language's own name. */
  name: string;
  nameEn: string;
}

export const SUPPORTED_LANGUAGES: readonly LanguageOption[] = [
  { code: 'de', name: 'Deutsch', nameEn: 'German' },
  { code: 'en', name: 'English', nameEn: 'English' },
  { code: 'bg', name: 'Български', nameEn: 'Bulgarian' },
  { code: 'cs', name: 'Čeština', nameEn: 'Czech' },
  { code: 'da', name: 'Dansk', nameEn: 'Danish' },
  { code: 'el', name: 'Ελληνικά', nameEn: 'Greek' },
  { code: 'es', name: 'Español', nameEn: 'Spanish' },
  { code: 'et', name: 'Eesti', nameEn: 'Estonian' },
  { code: 'fi', name: 'Suomi', nameEn: 'Finnish' },
  { code: 'fr', name: 'Français', nameEn: 'French' },
  { code: 'ga', name: 'Gaeilge', nameEn: 'Irish' },
  { code: 'hr', name: 'Hrvatski', nameEn: 'Croatian' },
  { code: 'hu', name: 'Magyar', nameEn: 'Hungarian' },
  { code: 'it', name: 'Italiano', nameEn: 'Italian' },
  { code: 'lt', name: 'Lietuvių', nameEn: 'Lithuanian' },
  { code: 'lv', name: 'Latviešu', nameEn: 'Latvian' },
  { code: 'mt', name: 'Malti', nameEn: 'Maltese' },
  { code: 'nl', name: 'Nederlands', nameEn: 'Dutch' },
  { code: 'pl', name: 'Polski', nameEn: 'Polish' },
  { code: 'pt', name: 'Português', nameEn: 'Portuguese' },
  { code: 'ro', name: 'Română', nameEn: 'Romanian' },
  { code: 'ru', name: 'Русский', nameEn: 'Russian' },
  { code: 'sk', name: 'Slovenčina', nameEn: 'Slovak' },
  { code: 'sl', name: 'Slovenščina', nameEn: 'Slovenian' },
  { code: 'sv', name: 'Svenska', nameEn: 'Swedish' },
  { code: 'hi', name: 'हिन्दी', nameEn: 'Hindi' },
  { code: 'id', name: 'Bahasa Indonesia', nameEn: 'Indonesian' },
  { code: 'ja', name: '日本語', nameEn: 'Japanese' },
  { code: 'ko', name: '한국어', nameEn: 'Korean' },
  { code: 'th', name: 'ไทย', nameEn: 'Thai' },
  { code: 'vi', name: 'Tiếng Việt', nameEn: 'Vietnamese' },
  { code: 'zh', name: '简体中文', nameEn: 'Chinese (Simplified)' },
  { code: 'zh-TW', name: '繁體中文', nameEn: 'Chinese (Traditional)' },
];

const CODES = SUPPORTED_LANGUAGES.map(({ code }) => code);

/** German and English are part of the application; the texts of all others are fetched. */
export const isBuiltIn = (code: string) => code === 'de' || code === 'en';

/** The first candidate that is spoken here; failing that, the first whose language part is; else English. */
export function pickLanguage(candidates: readonly string[]): string {
  const spoken = (code: string) => CODES.includes(code);
  return candidates.find(spoken) ?? candidates.map((code) => code.split('-')[0] ?? '').find(spoken) ?? 'en';
}

/** The language with those that stand in for its missing texts, in their order. */
export function languageChain(code: string): string[] {
  if (code === 'en') return ['en'];
  return code === 'zh-TW' ? ['zh-TW', 'zh', 'en'] : [code, 'en'];
}
