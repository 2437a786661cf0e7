import { expect, test } from 'vitest';
import { readsLikeFive } from './countedSteps';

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
