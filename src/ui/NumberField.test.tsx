// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import i18next from 'i18next';
import { useState } from 'react';
import { beforeAll, expect, test } from 'vitest';
import { NumberField } from './NumberField';

beforeAll(() => i18next.init({ lng: 'en', resources: {} }));

/**
 * Stores each value as a form would. It starts at 400, which no accepted text below yields, so a
 * final 400 means that the text was refused.
 */
function Field({ unit, onChange }: { unit: string; onChange?: (value: number | undefined) => void }) {
  const [value, setValue] = useState<number | undefined>(400);
  const change = (next: number | undefined) => {
    setValue(next);
    onChange?.(next);
  };
  return <NumberField label="Figure" value={value} onChange={change} unit={unit} range={{ min: 0, max: 1e6 }} />;
}

// The columns are the unit, the text typed, the text shown after leaving the field and the value
// stored. Three days are 3 × 86,400 = 259,200 seconds.
test.each([
  ['€', '52.000,00 €', '52000', 52_000],
  ['s', '3 days', '259200', 259_200],
  ['s', '3 shifts', '3 shifts', 400],
  ['€', 'abc', 'abc', 400],
  ['€', '-5', '-5', 400],
  ['s', '', '', undefined],
])('in %s a field left with "%s" shows "%s" and stands for %s', (unit, typed, shown, value) => {
  let stored: number | undefined = 400;
  render(<Field unit={unit} onChange={(next) => (stored = next)} />);
  const field = screen.getByLabelText<HTMLInputElement>('Figure');
  // Types one character more each time, and the field must not reformat in between. For "3 shifts"
  // the "3" is stored on the way, then 400 comes back. An empty text starts at length 0, so that
  // the loop still runs once.
  for (let length = typed.length && 1; length <= typed.length; length++) {
    fireEvent.input(field, { target: { value: typed.slice(0, length) } });
    expect(field.value).toBe(typed.slice(0, length));
  }
  fireEvent.blur(field);
  expect([field.value, stored]).toEqual([shown, value]);
  // A form doesn't take along what isn't stored.
  expect(field.checkValidity()).toBe(value !== 400);
});
