/*
 * Compares the translation catalogs of the supported languages with the English ones. The files
 * are read from disk and flattened into maps from full key to text, so that the tests need not
 * walk through nested groups. One test looks at the form of each text, the other at what is
 * lacking. Both gather the offending entries and expect an empty list, so a failure names them.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { SUPPORTED_LANGUAGES } from './languages';
import { NAMESPACES } from './setup';

/** What no screen shows, whole groups of languages leave out. What fewer than this lack was forgotten. */
const A_GROUP = 6;

/**
 * Makes one name of all plural forms: item_one and item_other both become item.
 */
const PLURAL_FORM = /_(zero|one|two|few|many|other)$/;
const nameOf = (key: string) => key.replace(PLURAL_FORM, '');

/** Each text under its full key, such as "common.nav.analysis". */
function flat(path: string, texts: string | object): [string, string][] {
  if (typeof texts === 'string') return [[path, texts]];
  return Object.entries(texts).flatMap(([key, inner]) => flat(`${path}.${key}`, inner));
}

function readCatalogs(code: string): Map<string, string> {
  // The path is relative to the working directory, so the tests must be started from the project's
  // root.
  const read = (namespace: string) => JSON.parse(readFileSync(`src/locales/${code}/${namespace}.json`, 'utf8'));
  return new Map(NAMESPACES.flatMap((namespace) => flat(namespace, read(namespace))));
}

/** The forms that a language has for whole numbers. */
function pluralForms(code: string): string[] {
  const rules = new Intl.PluralRules(code);
  // Asks only for the forms that the numbers 0 to 199 use, which are one and other in English. A
  // form kept for fractions or for millions is not demanded.
  return [...new Set(Array.from({ length: 200 }, (_, count) => rules.select(count)))];
}

const languages = SUPPORTED_LANGUAGES.map(({ code }) => ({ code, texts: readCatalogs(code), forms: pluralForms(code) }));
const english = readCatalogs('en');

test('every text has an English one, with the same placeholders and lines', () => {
  // Sorting allows another word order: "{{nr}} of {{count}}" and "{{count}}: {{nr}}" both give
  // "{{count}},{{nr}},1", where 1 is the number of lines.
  const form = (text?: string) => text && [...(text.match(/{{\w+}}/g) ?? []).sort(), text.split('\n').length].join();
  // A form that English does not have, such as _few, is measured against its _other.
  const englishFor = (key: string) => english.get(key) ?? english.get(`${nameOf(key)}_other`);
  const different = languages.flatMap(({ code, texts }) =>
    [...texts].filter(([key, text]) => form(text) !== form(englishFor(key))).map(([key]) => `${code} ${key}`),
  );
  expect(different).toEqual([]);
});

test('no language lacks a text that a screen shows, or a form for a number', () => {
  const missing = [...new Set([...english.keys()].map(nameOf))].flatMap((name) => {
    const isPlural = english.has(`${name}_other`);
    // A plural counts as present under its plain name or with every form that the language needs;
    // one missing form is enough to report it.
    const lacking = languages.filter(
      ({ texts, forms }) => !texts.has(name) && !(isPlural && forms.every((form) => texts.has(`${name}_${form}`))),
    );
    // Five languages without a text are reported, six are not.
    return lacking.length < A_GROUP ? lacking.map(({ code }) => `${code} ${name}`) : [];
  });
  expect(missing).toEqual([]);
});
