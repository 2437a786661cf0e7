// @vitest-environment jsdom

import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { session } from '../figures/testSteps';
import { DomainProvider } from '../i18n/domain';
import { TaktSection } from './TaktSection';

const hide = () => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  fireEvent(document, new Event('visibilitychange'));
};

test.each<[string, (goBack: () => void) => void]>([
  ['going back', (goBack) => goBack()],
  ['the phone is locked', hide],
  ['the tab is closed', () => fireEvent(window, new Event('pagehide'))],
])('a target typed just before %s is stored', async (_, leave) => {
  const id = await db.sessions.put(session(1));
  const { unmount } = render(<TaktSection session={session(1)} steps={[]} />, { wrapper: DomainProvider });
  screen.getByRole('textbox').focus();
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '12,5' } });
  leave(unmount);
  await expect.poll(async () => (await db.sessions.get(id))?.targetTaktTimeSec).toBe(12.5);
});
