// @vitest-environment jsdom
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { MemoryRouter } from 'react-router';
import { expect, test } from 'vitest';
import { db } from '../db/schema';
import { session } from '../figures/testSteps';
import { DomainProvider } from '../i18n/domain';
import { SessionCard } from './SessionCard';

test('a name that was not changed here leaves the one that another window has given it meanwhile', async () => {
  const card = (prozess: string) => (
    <MemoryRouter>
      <SessionCard session={{ ...session(1), prozess }} onDelete={() => {}} />
    </MemoryRouter>
  );
  const { rerender } = render(card('Sägen'), { wrapper: DomainProvider });
  fireEvent.click(screen.getByRole('button', { name: 'card.renameAriaLabel' }));
  await db.sessions.add({ ...session(1), prozess: 'Bohren' });
  rerender(card('Bohren'));

  const field = screen.getByRole('textbox');
  for (const value of ['Säge', 'Sägen']) fireEvent.change(field, { target: { value } });
  fireEvent.blur(field);
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull());
  expect((await db.sessions.get(1))?.prozess).toBe('Bohren');
});
