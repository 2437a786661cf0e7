import type { TFunction } from 'i18next';
import { expect, test } from 'vitest';
import { defaultStepNumber, displayStepName, shownSteps } from './stepNames';

const german = ((key: string, { nr }: { nr?: number } = {}) =>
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

interface CalculatorTexts {
  stopwatch: { stepName: string };
}
const recorderTexts = import.meta.glob<Record<string, string>>('../locales/*/recording.json', { eager: true, import: 'times' });
const calculatorTexts = import.meta.glob<CalculatorTexts>('../locales/*/calculator.json', { eager: true, import: 'calc' });

test('default names of every language are known as such', () => {
  const names = [
    ...Object.values(recorderTexts).map(({ stepDefault = '' }) => stepDefault),
    ...Object.values(calculatorTexts).map(({ stopwatch }) => stopwatch.stepName),
  ];
  expect(names.length).toBeGreaterThan(60);
  const unknown = names.filter((name) => defaultStepNumber(name.replace(/{{nr?}}/, '12')) !== 12);
  expect(unknown).toEqual([]);
});

test('steps are shown by their place, whatever number is stored', () => {
  const stored = [
    { nr: 0, name: 'Step 1' },
    { nr: 20, name: 'Kleben' },
    { nr: 30, name: ' ' },
  ];
  expect(shownSteps(stored, german)).toEqual([
    { nr: 1, name: 'Schritt 1' },
    { nr: 2, name: 'Kleben' },
    { nr: 3, name: 'Schritt 3' },
  ]);
});
