/** Blanks of every width and apostrophes only separate groups: "1 440", "1’440". */
const BETWEEN_GROUPS = /(\d)[\s'’]+(?=\d)/g;
/** A point or comma before the first digit belongs to the number unless it ends a word: ",5", but "ca.5". */
const FIRST_NUMBER = /(?:(?:^|[^\p{L}\d.,])([-−]\s?)?([.,]?\d[\d.,]*)|\d[\d.,]*)/u;
const ONE_GROUP = /^[1-9]\d{0,2}[.,]\d{3}$/;

/**
 * The first number in a typed text, whatever stands around it and however its thousands and decimals are marked:
 * "52.000,00 €", "1'440", "480min". Undefined where there is none.
 */
export function readNumber(text: string): number | undefined {
  const [match, minus, signed] = FIRST_NUMBER.exec(text.replace(BETWEEN_GROUPS, '$1')) ?? [];
  if (match === undefined) return undefined;
  const digits = (signed ?? match).replace(/[.,]+$/, '');
  const value = Number(digits.replace(decimalSign(digits), ';').replace(/[.,]/g, '').replace(';', '.'));
  if (!Number.isFinite(value)) return undefined;
  return minus ? -value : value;
}

/** The point or comma that the decimals follow; ";" where each of them separates groups. */
function decimalSign(digits: string): string {
  const signs = digits.match(/[.,]/g) ?? [];
  const last = signs.at(-1);
  const separatesGroups = signs.filter((sign) => sign === last).length > 1 || ONE_GROUP.test(digits);
  return last && !separatesGroups ? last : ';';
}

/** The number as a field shows it, so that `readNumber` finds the same one in it: 1.125 must not come back as 1125. */
export function numberText(value: number): string {
  const text = value.toLocaleString('en', { useGrouping: false, maximumFractionDigits: 20 });
  return ONE_GROUP.test(text.replace('-', '')) ? `${text}0` : text;
}

/** Hours or decimals tell what the figures mean. "1:30" is left out: it may be an hour and a half. */
const CLOCK = /^(?:\d+:\d+:\d+(?:\.\d+)?|\d+:\d+\.\d+)$/;

/** The seconds in "0:01:30" and "01:30.5". */
export function clockSeconds(text: string): number | undefined {
  const clock = text.trim().replace(',', '.');
  return CLOCK.test(clock) ? clock.split(':').reduce((total, part) => total * 60 + Number(part), 0) : undefined;
}
