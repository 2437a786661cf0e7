// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import type { ChartConfig, Session } from '../db/types';
import { ChartDialog } from './ChartDialog';
import { initialForm, withChartType } from './fields';
import { createChartConfig, deleteChartConfig, readChartConfigs, updateChartConfig } from './saved';

vi.mock('react-i18next', () => ({ useTranslation: () => ({ t: (key: string) => key }) }));

/**
 * It names no session, so each test adds `sessionId` itself or leaves it out on purpose. The cast
 * keeps `recordings` a mutable array, which `as const` would otherwise make readonly.
 */
const chart = {
  name: 'Times',
  chartType: 'line',
  xAxis: 'stepNr',
  yAxis: 'avgSec',
  layoutMode: 'overlay',
  recordings: [1] as number[],
  sortOrder: 0,
} as const;

beforeEach(async () => {
  // The audit log is emptied too, because one test compares its whole content.
  await Promise.all([db.chartConfigs.clear(), db.auditLog.clear()]);
  // Creating a chart only asks whether the session exists, so an id is enough. `put` also brings
  // the session back after the test that deletes it.
  await db.sessions.put({ id: 4 } as Session);
});
afterEach(cleanup);

test('saved charts of a session stand in their order, equal ones as they were made', async () => {
  const second = await createChartConfig({ ...chart, sessionId: 4, sortOrder: 1 });
  const first = await createChartConfig({ ...chart, sessionId: 4 });
  const twin = await createChartConfig({ ...chart, sessionId: 4, sortOrder: 1 });
  const homeless = await createChartConfig(chart);
  // The places are 0, 1 and 1: `first` leads although it was made second, and the tie between the
  // other two is settled by the lower id.
  expect((await readChartConfigs(4)).map(({ id }) => id)).toEqual([first, second, twin]);
  // A missing session is stored as 0, so the query for session 4 does not find this chart.
  expect(await db.chartConfigs.get(homeless)).toMatchObject({ sessionId: 0 });
});

test('no chart is made for a session that was deleted meanwhile', async () => {
  await db.sessions.delete(4);
  await expect(createChartConfig({ ...chart, sessionId: 4 })).rejects.toThrow();
  // The check and the insertion share one transaction, and the check throws before anything is
  // added.
  expect(await db.chartConfigs.count()).toBe(0);
});

test('a change keeps the other fields, and every write leaves its trace', async () => {
  const id = await createChartConfig({ ...chart, sessionId: 4 });
  const { createdAt } = (await db.chartConfigs.get(id)) as ChartConfig;
  await updateChartConfig(id, { yAxis: 'maxSec' });
  // `createdAt` must survive the update. `updatedAt` is left out of the comparison, as each update
  // sets it anew.
  expect(await db.chartConfigs.get(id)).toMatchObject({ ...chart, yAxis: 'maxSec', sessionId: 4, createdAt });
  await deleteChartConfig(id);
  expect(await db.chartConfigs.count()).toBe(0);
  // This one throws before it writes or logs, which is why the log below ends with the deletion.
  await expect(updateChartConfig(id, { yAxis: 'minSec' })).rejects.toThrow();
  expect((await db.auditLog.toArray()).map(({ entityId, action }) => [entityId, action])).toEqual([
    [id, 'create'],
    [id, 'update'],
    [id, 'delete'],
  ]);
});

test('a chart type replaces only what it does not accept', () => {
  // A gauge has no stacked layout, so the layout falls back to the first one it accepts; `oeePct`
  // is likewise the first of its metrics. A line accepts every metric, so going back changes
  // nothing.
  const gauge = withChartType({ ...initialForm(), layoutMode: 'stacked' }, 'gauge');
  expect(gauge).toMatchObject({ yAxis: 'oeePct', layoutMode: 'overlay' });
  expect(withChartType(gauge, 'line').yAxis).toBe('oeePct');
});

test('the dialog stores a trimmed name for all recordings, and stays open with its text when that fails', async () => {
  const id = await createChartConfig({ ...chart, sessionId: 4, sortOrder: 3 });
  const existing = await db.chartConfigs.get(id);
  const onClose = vi.fn();
  // The two sort orders differ on purpose: 3 belongs to the chart, 9 would be for a new one.
  render(<ChartDialog existing={existing} sessionId={4} nextSortOrder={9} hasCalculator={false} onClose={onClose} />);
  const save = screen.getByRole<HTMLButtonElement>('button', { name: 'common:actions.save' });
  const field = screen.getByLabelText<HTMLInputElement>('session:analysis.chartDialog.nameLabel');
  fireEvent.change(field, { target: { value: '  ' } });
  expect(save.disabled).toBe(true);
  fireEvent.change(field, { target: { value: ' Takt ' } });

  // Only the first call is rejected; the second click reaches the real `update` again.
  const update = vi.spyOn(db.chartConfigs, 'update').mockRejectedValueOnce(new Error('full'));
  fireEvent.click(save);
  // The button is enabled before the click as well, so waiting for that alone could succeed before
  // the write was even tried.
  await waitFor(() => expect(update).toHaveBeenCalled());
  await waitFor(() => expect(save.disabled).toBe(false));
  expect(onClose).not.toHaveBeenCalled();
  expect(field.value).toBe(' Takt ');

  fireEvent.click(save);
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  // The chart began with the recordings `[1]`, and its own place 3 wins over the 9 offered.
  expect(await db.chartConfigs.get(id)).toMatchObject({ name: 'Takt', recordings: 'all', sortOrder: 3 });
});
