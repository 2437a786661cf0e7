// @vitest-environment jsdom
import { render, screen } from '@testing-library/react';
import { MemoryRouter, Route, Routes } from 'react-router';
import { expect, test } from 'vitest';
import { db } from '../db/schema';
import { DomainProvider } from '../i18n/domain';
import { StopwatchProvider } from '../recorder/cycleState';
import { ToastProvider } from '../ui/toasts';
import { SessionDetailPage } from './SessionPage';

test('a coached recording is never said to have no coaching, not even while it is read', async () => {
  await db.sessions.add({
    id: 1,
    prozess: 'Press',
    mitarbeiter: '',
    coach: '',
    aufnahmedatum: '2026-03-10',
    createdAt: 1,
  } as never);
  await db.reflections.add({ sessionId: 1, date: '2026-03-10', targetState: '45 seconds', createdAt: 1 } as never);
  const said: string[] = [];
  const observer = new MutationObserver(() => said.push(document.body.textContent ?? ''));
  observer.observe(document.body, { childList: true, subtree: true, characterData: true });
  render(
    <ToastProvider>
      <DomainProvider>
        <StopwatchProvider>
          <MemoryRouter initialEntries={['/session/1']}>
            <Routes>
              <Route path="/session/:id" element={<SessionDetailPage />} />
            </Routes>
          </MemoryRouter>
        </StopwatchProvider>
      </DomainProvider>
    </ToastProvider>,
  );
  await screen.findByText(/45 seconds/);
  observer.disconnect();
  expect(said.filter((text) => text.includes('detail.noCoaching'))).toEqual([]);
});
