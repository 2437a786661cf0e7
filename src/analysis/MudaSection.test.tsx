// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { step } from '../figures/testSteps';
import { MudaSection } from './MudaSection';
import { restoreMark } from './wasteMarks';

test('a note that was typed here shows what another window made of it', async () => {
  render(<MudaSection sessionId={1} steps={[step(2, [])]} />);
  fireEvent.click(screen.getAllByRole('button')[3] as HTMLElement);
  const note = await screen.findByPlaceholderText('muda.notePlaceholder');
  fireEvent.change(note, { target: { value: 'dry' } });
  fireEvent.blur(note);
  await restoreMark({ sessionId: 1, stepId: 2, type: 'waiting' }, 'dry since May');
  expect(await screen.findByDisplayValue('dry since May')).toBe(note);
});
