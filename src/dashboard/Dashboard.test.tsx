// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { MemoryRouter } from 'react-router';
import { expect, test, vi } from 'vitest';
import { DomainProvider } from '../i18n/domain';
import { writeJson } from '../lib/storage';
import { Dashboard } from './Dashboard';
import { dashboardStorageKeys } from './layout';
import { defaultWidgetOrder } from './widgetTypes';

/** Gives the handles that move the widgets. */
const customize = async () => {
  // The records are empty, so the dashboard shows its example widgets, and all of the fixed ones
  // have content.
  render(<Dashboard records={{ sessions: [], steps: [], reflections: [], calcState: undefined, ownCalcState: undefined }} />, {
    wrapper: ({ children }) => (
      <MemoryRouter>
        <DomainProvider>{children}</DomainProvider>
      </MemoryRouter>
    ),
  });
  // The click fetches the edit mode by a dynamic import, so the handles are not there at once and
  // the search below has to wait for them.
  fireEvent.click(screen.getByRole('button', { name: 'dashboard.customizeAriaLabel' }));
  return screen.findAllByRole('button', { name: /^dashboard.moveWidgetAria: / });
};

test('a widget that is moved by keys is called by its name', async () => {
  // The handles stand in the order of the widgets, so index 1 is the second one, expected to be
  // the key figures.
  fireEvent.keyDown((await customize())[1] as HTMLElement, { code: 'Space' });
  await vi.waitFor(() => expect(screen.getByRole('status').textContent).toContain('dashboard.widgetKpis'));
});

test('a checklist of an unknown method takes no room', async () => {
  // The two checklists differ in their method alone, so only that can decide which one is shown.
  const checklist = (methodId: string) => ({ type: 'method', template: 'method', methodId, createdAt: 1 });
  writeJson(dashboardStorageKeys.widgetConfigs, { dyn_method_5s: checklist('5s'), dyn_method_x: checklist('x') });
  // Both ids are in the stored order, yet one handle more than the fixed widgets is expected: the
  // one for "5s".
  writeJson(dashboardStorageKeys.order, [...defaultWidgetOrder, 'dyn_method_x', 'dyn_method_5s']);
  expect(await customize()).toHaveLength(defaultWidgetOrder.length + 1);
});

test('the trend names its cycles to those who cannot see it', async () => {
  await customize();
  const cycles = '2m 4s, 1m 48s, 1m 43s, 1m 39s, 1m 37s';
  expect(screen.getByRole('img', { name: `dashboard.cycleTimeTrend: ${cycles}` })).toBeTruthy();
});
