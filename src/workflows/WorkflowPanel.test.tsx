// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { db } from '../db/schema';
import { createWorkflow, deleteWorkflow } from './records';
import { WorkflowPanel } from './WorkflowPanel';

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
