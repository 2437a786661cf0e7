// @vitest-environment jsdom

import { act, fireEvent, render, screen, within } from '@testing-library/react';
import Dexie from 'dexie';
import { MemoryRouter, Route, Routes } from 'react-router';
import { beforeEach, expect, test, vi } from 'vitest';
import { readSteps } from '../db/live';
import { db } from '../db/schema';
import { updateSession } from '../db/sessions';
import { session } from '../figures/testSteps';
import { DomainProvider } from '../i18n/domain';
import { StopwatchProvider } from '../recorder/cycleState';
import { ToastProvider } from '../ui/toasts';
import { SessionDetailPage } from './SessionPage';

// The database outlives a single test. Without clearing, adding session 1 again would fail on its
// key, and steps of an earlier test would be counted.
beforeEach(async () => {
  await Promise.all(db.tables.map((table) => table.clear()));
});

/** Opens a session with this many steps that hold no time. */
async function open(stepCount: number) {
  // Session and steps are stored before the page is drawn, so it opens on a finished state.
  await db.sessions.add(session(1));
  // Numbers count from 0 and go into the names: three steps are S0, S1 and S2, each with two empty
  // slots for times.
  const steps = Array.from({ length: stepCount }, (_, nr) => ({ sessionId: 1, nr, name: `S${nr}`, measurements: [null, null] }));
  await db.steps.bulkAdd(steps);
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
  // The page draws nothing until session and steps are read, so the GO button is the sign that
  // presses will find their target.
  await screen.findByRole('button', { name: 'GO' });
}

/** By its name or a part of it: what a step is called may follow. */
const button = (name: string, place = 0) =>
  screen.getAllByRole<HTMLButtonElement>('button', { name: (whole) => whole.includes(name) })[place] as HTMLElement;
/**
 * The async act lets the state updates that follow a click settle before the next line looks.
 * Writes to the database may take longer, which is why the tests wait for those separately.
 */
const press = (name: string, place = 0) => act(async () => void fireEvent.click(button(name, place)));
/**
 * Types without submitting, so that a test can leave a name in the field; hands back the field for
 * those that go on to submit it.
 */
const typeStep = (name: string) => {
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'times.addStepPlaceholder' });
  fireEvent.change(field, { target: { value: name } });
  return field;
};

test('a coached recording is never said to have no coaching, not even while it is read', async () => {
  await db.reflections.add({ sessionId: 1, date: '2026-03-10', targetState: '45 seconds', createdAt: 1 } as never);
  const said: string[] = [];
  // Notes the whole text after each batch of changes. A message that flashes up and goes again
  // would escape a single look at the end.
  const observer = new MutationObserver(() => said.push(document.body.textContent ?? ''));
  observer.observe(document.body, { childList: true, subtree: true, characterData: true });
  await open(0);
  await screen.findByText(/45 seconds/);
  observer.disconnect();
  expect(said.filter((text) => text.includes('detail.noCoaching'))).toEqual([]);
});

test('what another window saves while the form is open stays, except for what was changed in it', async () => {
  await open(0);
  await press('detail.editSession');
  // Writes past the open form, which still holds the old name. Saving passes on the changed coach
  // alone, so Press 2 survives; sending every field would put the old name back.
  await updateSession(1, { prozess: 'Press 2' });
  fireEvent.change(screen.getByLabelText('form.coach'), { target: { value: 'Ada' } });
  await press('form.save');
  await vi.waitFor(async () => expect(await db.sessions.get(1)).toMatchObject({ prozess: 'Press 2', coach: 'Ada' }));
});

test('while a step is timed alone, GO and the other steps wait, until it is stopped or gone', async () => {
  await open(3);
  // Gives GO first, then the first measure button on the page. The step being timed shows its stop
  // button instead, so during a timing the second value belongs to another step.
  const waiting = () => ['GO', 'view.measureAria'].map((name) => (button(name) as HTMLButtonElement).disabled);
  await press('view.measureAria');
  // The second half of a double tap meets the button that has just taken the place of the first.
  fireEvent.click(button('view.stopMeasureAria'), { detail: 2 });
  expect(waiting()).toEqual([true, true]);
  // Removes the first step, the one being timed. The wait has to end with it, since no stop can
  // follow any more.
  await press('stepRow.deleteAria');
  expect(waiting()).toEqual([false, false]);

  // Both times count, however late the list shows them.
  for (const name of ['view.measureAria', 'view.stopMeasureAria', 'view.measureAria', 'view.stopMeasureAria'])
    fireEvent.click(button(name), { detail: 1 });
  // The first step is S1 by now. Two pairs of start and stop without a pause must fill two slots;
  // if the second time overwrote the first, one would be left.
  await vi.waitFor(async () => expect((await readSteps(1))[0]?.measurements.filter(Boolean)).toHaveLength(2));
});

test('a step that is deleted while it is taken leaves the next press to another one', async () => {
  await open(3);
  await press('times.editOrder');
  await press('stepRow.deleteAria');
  // If the deleted step still counted as taken, this press would put it down and aria-pressed
  // would be false.
  await press('times.editOrder');
  expect(button('times.editOrder').getAttribute('aria-pressed')).toBe('true');
});

test('names that are typed faster than the disk stores them all become steps', async () => {
  await open(0);
  const names = ['Falten', 'Einlegen', 'Zukleben'];
  // Nothing is awaited between the names, so the later ones arrive while the first is still being
  // stored. The comparison below covers their order as well.
  for (const name of names) fireEvent.submit(typeStep(name));
  await vi.waitFor(async () => expect((await readSteps(1)).map(({ name }) => name)).toEqual(names));
  expect(typeStep('').value).toBe('');
});

test.each([
  ['a name that was only typed is the one step of a run', 'Falten', 1],
  ['an empty session gets five steps', '', 5],
])('%s from the first lap on, also while the disk is busy', async (_, typed, stepCount) => {
  await open(0);
  let release = () => {};
  const busy = new Promise<void>((resolve) => {
    release = resolve;
  });
  // Holds a write transaction on the steps open until the promise resolves. Other writes to that
  // table queue behind it, which makes the disk busy for as long as the test likes.
  const other = db.transaction('rw', db.steps, () => Dexie.waitFor(busy));
  typeStep(typed);
  await press('GO');
  for (let taps = 0; taps < 3; taps++) {
    // Real time has to pass, because a lap of 0 ms would be dropped by the filter that counts the
    // laps.
    await new Promise((resolve) => setTimeout(resolve, 210));
    await press('recorder.nextStepAria');
  }
  // All three laps are tapped by now, so whatever reaches the table afterwards had to be kept in
  // memory until here.
  release();
  await other;
  await vi.waitFor(async () => {
    const laps = (await readSteps(1)).map(({ measurements }) => measurements.filter(Boolean).length);
    // Three laps on a single step are three times for it, [3]. With five steps they go to the
    // first three, one each, and the last two stay empty.
    expect(laps).toEqual(stepCount === 1 ? [3] : [1, 1, 1, 0, 0]);
  }, 10_000);
});

test('a session without steps counts those that GO would time, and each press of + and − one more or less', async () => {
  await open(0);
  const counted = () => within(screen.getByRole('group', { name: 'times.stepsLabel' })).getByRole('status').textContent;
  expect(counted()).toBe('5');
  await press('+ times.stepsLabel');
  expect(counted()).toBe('6');
  // From 6, two presses lead to 4. The steps in the database have to match that number, not just
  // the one on display.
  for (let presses = 0; presses < 2; presses++) await press('− times.stepsLabel');
  await vi.waitFor(() => expect(counted()).toBe('4'));
  expect(await readSteps(1)).toHaveLength(4);
});

test('what a template replaced can be brought back, and nothing that went before it', async () => {
  await db.stepTemplates.add({ name: 'Milling', steps: ['Clamp'], createdAt: 1 } as never);
  await open(3);
  // Leaves S1 and S2, and with them a first offer to restore, which is for S0.
  await press('stepRow.deleteAria');
  await screen.findByRole('button', { name: 'actions.restore' });
  const names = async () => (await readSteps(1)).map(({ name }) => name);
  fireEvent.click(await screen.findByText('Milling'));
  // Looks straight after the click, without waiting: the old offer has to be gone before the
  // template's own appears, or a press in between would bring back S0.
  expect(screen.queryByRole('button', { name: 'actions.restore' })).toBeNull();
  await screen.findByRole('button', { name: 'actions.restore' });
  expect(await names()).toEqual(['Clamp']);
  await press('actions.restore');
  // S0 stays away, since restoring undoes the template and not the deletion before it.
  await vi.waitFor(async () => expect(await names()).toEqual(['S1', 'S2']));
  expect(screen.queryByRole('button', { name: 'actions.restore' })).toBeNull();
});
