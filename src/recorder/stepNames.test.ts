import type { TFunction } from 'i18next';
import { expect, test } from 'vitest';
import { displayStepName } from './stepNames';

const german = ((key: string, { nr }: { nr: number }) =>
  key === 'recording:times.stepDefault' ? `Schritt ${nr}` : key) as TFunction;

test.each([
  ['Step 12', 'Schritt 12'],
  ['Steg 007', 'Schritt 7'],
  ['Étape 3', 'Schritt 3'],
  ['Step  12', 'Step  12'],
  ['step 12', 'step 12'],
  ['Step 12a', 'Step 12a'],
  ['Montage 3', 'Montage 3'],
  ['Step', 'Step'],
])('%j reads as %j in German', (stored, shown) => {
  expect(displayStepName(stored, german)).toBe(shown);
});
