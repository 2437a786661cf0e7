import { expect, test } from 'vitest';
import { shortenApart, textLines } from './fitText';

test.each([
  ['by their beginnings', { 'Before the change': 'Before the…', 'After the change': 'After the…' }],
  ['by their numbers', { 'Recording 1': 'Recording 1', 'Recording 12': 'Recordi… 12', Packing: 'Packing' }],
  ['by their ends', { Kabelbaummontage1: 'Kabelb…age1', Kabelbaummontage2: 'Kabelb…age2' }],
  ['by the last of many words', { 'Teil links oben prüfen': 'Teil l…üfen', 'Teil links oben messen': 'Teil l…ssen' }],
  [
    'in two places',
    {
      'Screws left front': 'Sc… le… fr…',
      'Screws left rear': 'Sc… le… re…',
      'Screws mid front': 'Sc… mid fr…',
      'Screws mid rear': 'Sc… mid re…',
    },
  ],
])('names that differ %s stay apart when they are shortened', (_, names) => {
  expect(shortenApart(Object.keys(names), ({ length }) => length <= 11)).toEqual(Object.values(names));
});

test('a letter keeps its marks where a text is cut', () => {
  expect(shortenApart(['ที่ที่ที่ที่'], ({ length }) => length <= 9)).toEqual(['ที่ที่…']);
});

test.each([
  ['Время переналадки / День', ['Время', 'переналадки', '/ День']],
  ['Montage (links)', ['Montage', '(links)']],
  ['Qualitätskontrolle', ['Qualitäts-', 'kontrolle']],
  ['Schichtwechsel', ['Schicht-', 'wechsel']],
  ['Teileverpackung', ['Teileverpa-', 'ckung']],
  ['Soll-Ist-Vergleich', ['Soll-Ist-', 'Vergleich']],
  ['ตรวจสอบคุณภาพรอยเชื่อม', ['ตรวจสอบ', 'คุณภาพรอย', 'เชื่อม']],
  ['组装时间合计装配时间', ['组装时间合计', '装配时间']],
  ['4711-0815-2026', ['4711-0815-2026']],
])('%s stands on lines', (text, lines) => {
  expect(textLines(text, 1, 6.6)).toEqual(lines);
});
