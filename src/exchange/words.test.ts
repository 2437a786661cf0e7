/*
 * Checks which name a word gets when two languages use it in opposite senses.
 */
import { expect, test } from 'vitest';
import { meaningIn } from './words';

/**
 * "Nr" and "Wert" occur in both, so only the title tells the languages apart.
 */
const languages = [
  { sheetTitle: 'Aufnahme', nr: 'Nr', category_value: 'Wert', category_waste: 'Verlust', category_necessary: 'Notwendig' },
  { sheetTitle: 'Opname', nr: 'Nr', category_value: 'Verlust', category_waste: 'Wert', category_necessary: 'Nodig' },
];

// "(€)" is empty without its unit and must match nothing.
test.each([
  ['Aufnahme', 'Verlust', 'waste'],
  ['Opname', 'Verlust', 'value'],
  ['Opname', 'notwendig', 'necessary'],
  ['Opname', 'Wert/Tag (€)', 'waste'],
  ['Opname', 'necessary', 'necessary'],
  ['Opname', '(€)', undefined],
])('in a file titled %s "%s" means %s', (title, word, expected) => {
  const meaning = meaningIn(new Map([['', [[title], [], ['Nr', 'Wert']]]]), languages);
  expect(meaning(word, 'category_', ['value', 'waste', 'necessary'])).toBe(expected);
});
