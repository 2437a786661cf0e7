import i18next from 'i18next';
import { expect, test } from 'vitest';
import { counted, readsLikeFive } from './countedSteps';

test.each([
  ['pl', [5, 12, 25, 0], [1, 2, 22]],
  ['ru', [5, 11, 111], [1, 21, 3]],
  ['ro', [2, 19], [1, 20]],
  ['de', [0, 2, 22], [1]],
  ['ko', [0, 1, 2, 22], []],
])('in %s a noun has the form for five behind %j, another one behind %j', (language, like, unlike) => {
  expect([like, unlike].map((counts) => counts.map((count) => readsLikeFive(count, language)))).toEqual([
    like.map(() => true),
    unlike.map(() => false),
  ]);
});

test.each([
  ['en', 'Blocks', ['Blocks (1)', '2 Blocks']],
  ['ro', 'blocuri', ['blocuri (1)', '2 blocuri']],
  ['pl', '× blok', ['1 × blok', '2 × blok']],
])('one and two blocks in %s', async (lng, noun, expected) => {
  await i18next.init({ lng });
  expect([1, 2].map((count) => counted(count, noun))).toEqual(expected);
});
