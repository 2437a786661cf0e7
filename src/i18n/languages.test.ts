import { expect, test } from 'vitest';
import { languageChain, pickLanguage } from './languages';

test.each([
  [['de-AT'], 'de'],
  [['zh-TW', 'zh'], 'zh-TW'],
  [['zh-HK'], 'zh'],
  [['pt-BR', 'fr-FR'], 'pt'],
  [['tr', 'fr-FR', 'fr'], 'fr'],
  [['tr-TR'], 'en'],
  [[], 'en'],
])('of %j the application speaks %s', (candidates, expected) => {
  expect(pickLanguage(candidates)).toBe(expected);
});

test('traditional Chinese borrows missing texts from simplified Chinese before English', () => {
  expect(['zh-TW', 'fr', 'en'].map(languageChain)).toEqual([['zh-TW', 'zh', 'en'], ['fr', 'en'], ['en']]);
});
