import { expect, test } from 'vitest';
import { unpackXmlParts } from './archive';
import { writeSheets } from './spreadsheet';

const archive = new Uint8Array(writeSheets([{ name: 'A', rows: [['x'.repeat(30_000)]], widths: [] }]));

test('a small archive that unpacks to more than the limit is refused', async () => {
  expect(archive.length).toBeLessThan(20_000);
  expect([...(await unpackXmlParts(archive, 100_000)).keys()]).toContain('xl/workbook.xml');
  await expect(unpackXmlParts(archive, 30_000)).rejects.toThrow('unpacks to too much');
});
