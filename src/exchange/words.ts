import { type Cell, type Row, type SheetRows, toSheetName } from './cells';

/** What one language calls the parts of an exported sheet, by the keys of its catalog. */
export type SheetTexts = Readonly<Record<string, string>>;

/**
 * Which of these names a cell means. The catalogs keep its text under the prefix and the name:
 * `meaning('Verschwendung', 'category_', ['value', 'waste'])` is "waste". Exactly means with its unit, as an export writes it.
 */
export type Meaning = <N extends string>(
  cell: Cell | undefined,
  prefix: string,
  names: readonly N[],
  exactly?: boolean,
) => N | undefined;

/** The sheets that may follow the measurements, as the catalogs know them. */
const FURTHER_SHEETS = ['sheetMuda', 'sheetCoaching', 'sheetCalculator', 'sheetValueStream'] as const;

/** What the further sheets may be named, in any language. */
export function furtherSheetNames(languages: readonly SheetTexts[]): string[] {
  return [...new Set(languages.flatMap((texts) => FURTHER_SHEETS.map((sheet) => toSheetName(texts[sheet] ?? ''))))];
}

/** The further sheets of a file by their kind. */
export function furtherSheets(workbook: SheetRows, meaning: Meaning): Map<(typeof FURTHER_SHEETS)[number], Row[]> {
  return new Map(
    [...workbook].flatMap(([name, rows]) => {
      const kind = meaning(name, '', FURTHER_SHEETS);
      return kind ? [[kind, rows] as const] : [];
    }),
  );
}

/** The first rows of a sheet, in which labels stand. */
const LABEL_ROWS = 4;

/**
 * Reads the words of one file. A word can mean different things in two languages, so the one in which the file is written
 * is asked first: it has most of the labels. The others follow, for what was added by hand.
 */
export function meaningIn(workbook: SheetRows, languages: readonly SheetTexts[]): Meaning {
  const labels = new Set([...workbook].flatMap(([name, rows]) => [name, ...rows.slice(0, LABEL_ROWS).flat()]).map(plain));
  const byFit = languages
    .map((texts) => {
      const words = new Map(Object.entries(texts).map(([key, text]) => [key, plain(isSheet(key) ? toSheetName(text) : text)]));
      return { words, fit: [...new Set(words.values())].filter((word) => labels.has(word)).length };
    })
    .sort((a, b) => b.fit - a.fit)
    .map(({ words }) => words);
  const withoutUnits = byFit.map((words) => new Map([...words].map(([key, word]) => [key, withoutUnit(word)])));

  return (cell, prefix, names, exactly = false) => {
    const word = plain(cell);
    const find = (form: string, dictionaries: typeof byFit) => {
      for (const words of form ? dictionaries : []) {
        const name = names.find((candidate) => words.get(prefix + candidate) === form);
        if (name) return name;
      }
    };
    const exact = find(word, byFit);
    if (exact || exactly) return exact;
    // Without a translation some words are written by their names.
    return find(withoutUnit(word), withoutUnits) ?? names.find((name) => plain(name) === word);
  };
}

/** People write "Personalkosten (CHF)" in place of "Personalkosten/Jahr (€)". */
function withoutUnit(word: string): string {
  return word.replace(/\s*[/(（].*$/s, '');
}

function isSheet(key: string): boolean {
  return FURTHER_SHEETS.some((sheet) => sheet === key);
}

const UMLAUTS: Record<string, string> = { ä: 'ae', ö: 'oe', ü: 'ue' };

/** Without capitals and the umlauts that many keyboards lack. */
function plain(cell: Cell | undefined): string {
  const text = String(cell ?? '').trim();
  return text
    .toLowerCase()
    .normalize()
    .replace(/[äöü]/g, (umlaut) => UMLAUTS[umlaut] ?? umlaut);
}
