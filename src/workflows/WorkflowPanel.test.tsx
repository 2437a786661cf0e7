// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { ToastProvider } from '../ui/toasts';
import { createFlowBlock, createWorkflow, deleteWorkflow, updateFlowBlock, updateWorkflow } from './records';
import { WorkflowPanel } from './WorkflowPanel';

vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    disconnect() {}
  },
);

beforeEach(() => db.open());
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  await db.delete();
});

test('the newest stream opens by itself once, and one deleted elsewhere gives way to the list', async () => {
  await createWorkflow('Older line', '');
  const id = await createWorkflow('Newest line', '');
  await db.workflows.update(id, { createdAt: Date.now() + 1000 });
  render(<WorkflowPanel />);
  await screen.findByRole('heading', { name: 'Newest line' });

  await deleteWorkflow(id);
  await screen.findByRole('button', { name: /Older line/ });
  expect(screen.queryByText('Newest line')).toBeNull();
});

test('a form whose saving fails stays open with its text', async () => {
  render(<WorkflowPanel />);
  fireEvent.click(await screen.findByRole('button', { name: 'empty.action' }));
  const name = screen.getByRole<HTMLInputElement>('textbox', { name: 'name' });
  fireEvent.change(name, { target: { value: 'Paint shop' } });

  const add = vi.spyOn(db.workflows, 'add').mockRejectedValueOnce(new Error('full'));
  fireEvent.submit(screen.getByRole('form'));
  await waitFor(() => expect(add).toHaveBeenCalled());
  expect(name.value).toBe('Paint shop');

  await waitFor(() => expect(screen.getByRole('form').querySelector<HTMLButtonElement>('[type=submit]')?.disabled).toBe(false));
  fireEvent.submit(screen.getByRole('form'));
  await screen.findByRole('heading', { name: 'Paint shop' });
});

test('what another window saves while a form is open stays, except for what was changed in the form', async () => {
  const id = await createWorkflow('Line', 'Hall 1');
  const block = { workflowId: id, type: 'process', name: 'Saw', notes: '', cycleTimeSec: 30, sortOrder: 0 } as const;
  const blockId = await createFlowBlock({ ...block, mudaTypes: [] });
  render(<WorkflowPanel />);
  await screen.findByRole('group', { name: 'Saw' });
  const rename = async (from: string, to: string, saveElsewhere: () => Promise<void>) => {
    const field = await screen.findByDisplayValue(from);
    await saveElsewhere();
    fireEvent.change(field, { target: { value: to } });
    fireEvent.submit(screen.getByRole('form'));
    await waitFor(() => expect(screen.queryByRole('form')).toBeNull());
  };

  const edit = (name: string) => fireEvent.click(screen.getByRole('button', { name: `common:actions.edit: ${name}` }));
  edit('Line');
  await rename('Line', 'Paint line', () => updateWorkflow(id, { description: 'Hall 2' }));
  edit('Saw');
  await rename('Saw', 'Band saw', () => updateFlowBlock(blockId, { cycleTimeSec: 45, sortOrder: 3 }));
  expect(await db.workflows.get(id)).toMatchObject({ name: 'Paint line', description: 'Hall 2' });
  expect(await db.flowBlocks.get(blockId)).toMatchObject({ name: 'Band saw', cycleTimeSec: 45, sortOrder: 3 });
});

test('what was typed into a form outlasts every press that closes it, except for its own cancel button', async () => {
  const workflowId = await createWorkflow('Line', '');
  for (const [sortOrder, name] of ['Saw', 'Drill'].entries())
    await createFlowBlock({ workflowId, type: 'process', name, notes: '', sortOrder, mudaTypes: [] });
  render(<WorkflowPanel />, { wrapper: ToastProvider });
  await screen.findByRole('group', { name: 'Saw' });
  const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
  const name = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'block.name' });

  press('common:actions.edit: Saw');
  fireEvent.change(name(), { target: { value: 'Band saw' } });
  press('common:actions.edit: Drill');
  expect(name().value).toBe('Drill');
  press('actions.restore');
  expect(name().value).toBe('Band saw');
  press('actions.close');
  expect(screen.queryByRole('form')).toBeNull();
  press('common:actions.back');
  // From the list nothing would be seen of it.
  expect(screen.queryByRole('button', { name: 'actions.restore' })).toBeNull();
  press(/^Line/);
  press('actions.restore');
  press('common:actions.back');
  press(/^Line/);
  expect(name().value).toBe('Band saw');

  press('actions.cancel');
  expect(screen.queryByRole('button', { name: 'actions.restore' })).toBeNull();
  press('common:actions.edit: Saw');
  expect(name().value).toBe('Saw');
});

test('a form in which nothing differs any more is not offered back', async () => {
  const workflowId = await createWorkflow('Line', '');
  await createFlowBlock({ workflowId, type: 'process', name: 'Saw', notes: '', sortOrder: 0, mudaTypes: ['waiting', 'motion'] });
  render(<WorkflowPanel />, { wrapper: ToastProvider });
  await screen.findByRole('group', { name: 'Saw' });
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
  press('common:actions.edit: Saw');
  const name = screen.getByRole('textbox', { name: 'block.name' });
  for (const value of ['Saws', 'Saw ']) fireEvent.change(name, { target: { value } });
  for (let times = 0; times < 2; times++) press('steps.mudaTypes.waiting');
  press('actions.close');
  expect(screen.queryByRole('button', { name: 'actions.restore' })).toBeNull();
});
