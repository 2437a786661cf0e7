/*
 * Checks that a JSON file read in parts gives the same content as one parsed whole, and that
 * damaged files are refused.
 */
import { expect, test } from 'vitest';
import { jsonParts, readJsonFile } from './jsonFile';

/**
 * Quotes, brackets, commas and backslashes inside the texts must not be taken for places to cut.
 */
const entries = Array.from({ length: 40 }, (_, i) => ({
  id: i,
  name: `"a\\", [{ü\u2028組 ${i}`,
  laps: [[i, null], []],
  kpis: { a: [1, 2] },
}));
const file = {
  version: 2,
  'odd "name"': entries,
  settings: { list: entries },
  steps: entries,
  empty: [],
  text: 'a,b',
  auditLog: entries,
};

test.each([
  ['as the application writes it', JSON.stringify(file, null, 2)],
  ['without any blanks', JSON.stringify(file)],
])('a file %s is the same in parts of any size', async (_, text) => {
  // Ten bytes hold no whole entry, so the reader has to double its piece until a cut is found.
  for (const partBytes of [10, 333, 1000, 5000]) {
    const whole: Record<string, unknown> = {};
    let count = 0;
    for await (const [part] of jsonParts(new Blob([text]), partBytes)) {
      count++;
      for (const [name, value] of Object.entries(part as object)) {
        const before = whole[name];
        whole[name] = Array.isArray(before) ? [...before, ...value] : value;
      }
    }
    expect(whole).toEqual(file);
    expect(count).toBeGreaterThan(2);
  }
});

test('a file that breaks off, or is none of ours, is refused', async () => {
  // About 2.6 MB, more than two parts of the default size, so a break can lie behind parts already
  // read.
  const text = JSON.stringify({ version: 2, steps: Array(20).fill({ name: 'x'.repeat(2 ** 17) }) });
  for (const damaged of [text.slice(0, -1), text.slice(0, 1_500_000), 'x'.repeat(3_000_000)])
    await expect(readJsonFile(new Blob([damaged]))).rejects.toThrow('Ungültiges JSON-Format');
  expect(await readJsonFile(new Blob([text]))).toEqual(JSON.parse(text));
});
