/*
 * Packs small archives in memory and checks that `unpackXmlParts` keeps to its limit of bytes, and
 * that a damaged archive is either refused or read exactly as before.
 */
import { CFB } from '@e965/xlsx';
import { expect, test } from 'vitest';
import { unpackXmlParts } from './archive';
import { writeSheets } from './spreadsheet';

/**
 * One repeated letter packs very small, but its 30,000 bytes and the markup around them exceed the
 * lower limit below once unpacked.
 */
const archive = new Uint8Array(writeSheets([{ name: 'A', rows: [['x'.repeat(30_000)]], widths: [] }]));

test('a small archive that unpacks to more than the limit is refused', async () => {
  expect(archive.length).toBeLessThan(20_000);
  expect([...(await unpackXmlParts(archive, 100_000)).keys()]).toContain('xl/workbook.xml');
  await expect(unpackXmlParts(archive, 30_000)).rejects.toThrow('unpacks to too much');
});

test.each([{ compression: true }, { compression: false }])('a flipped bit never changes what is read: %o', async (options) => {
  const container = CFB.utils.cfb_new();
  CFB.utils.cfb_add(container, '/a.xml', new TextEncoder().encode('<v>21.345</v><v>21345</v>'));
  const sound = new Uint8Array(CFB.write(container, { fileType: 'zip', type: 'array', ...options }));
  const parts = await unpackXmlParts(sound, 1000);
  expect(parts.size).toBe(1);
  for (const at of sound.keys()) {
    // One bit of each byte in turn is flipped, chosen by the position: byte 10 has bit 2 changed.
    const copy = sound.with(at, (sound[at] ?? 0) ^ (1 << (at % 8)));
    // A refusal is as good as an unchanged result, so it is mapped to the expected parts.
    expect(await unpackXmlParts(copy, 1000).catch(() => parts)).toEqual(parts);
  }
});
