// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { NumberField } from './NumberField';

function Salary() {
  const [value, setValue] = useState<number | undefined>(40_000);
  return <NumberField label="Salary" value={value} onChange={setValue} />;
}

test.each([
  ['52.000,00 €', '52000'],
  ['abc', '40000'],
  ['', ''],
])('a field left with "%s" in it shows what is stored: "%s"', (typed, shown) => {
  render(<Salary />);
  const field = screen.getByLabelText<HTMLInputElement>('Salary');
  fireEvent.input(field, { target: { value: typed } });
  expect(field.value).toBe(typed);
  fireEvent.blur(field);
  expect(field.value).toBe(shown);
});
