/*
 * Runs the writing functions against a real database and reads the results back, mostly through
 * `readFlowBlocks`. The tests cover the order after inserting and deleting, what an update removes
 * or keeps, and which changes reach the audit log. Two of them check that templates and the demo
 * arrive complete. `block` and `chain` build the starting data, and each test has a database to
 * itself.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { db } from '../db/schema';
import { session } from '../figures/testSteps';
import english from '../locales/en/workflow.json';
import { readFlowBlocks } from './live';
import {
  createFlowBlock,
  createWorkflow,
  createWorkflowFromTemplate,
  deleteFlowBlock,
  deleteWorkflow,
  insertFlowBlock,
  moveFlowBlock,
  type NewFlowBlock,
  updateFlowBlock,
} from './records';
import { seedDemoWorkflow } from './seedDemoWorkflow';
import { PRODUCTION_TEMPLATE } from './templates';

// Opened anew for each test because the hook below deletes the whole database; the counts and the
// ids written out in the tests rely on that.
beforeEach(() => db.open());
afterEach(() => db.delete());

function block(workflowId: number, name: string, sortOrder: number): NewFlowBlock {
  return { workflowId, type: 'process', name, notes: '', mudaTypes: [], sortOrder };
}

/**
 * Blocks get the places 0, 1, 2 and so on, with an arrow from each to the next: four names make
 * three arrows. The last id is cut off as a source, so the fallback 0 is never stored.
 */
async function chain(workflowId: number, ...names: string[]) {
  const ids: number[] = [];
  for (const [i, name] of names.entries()) ids.push(await createFlowBlock(block(workflowId, name, i)));
  for (const [i, sourceBlockId] of ids.slice(0, -1).entries())
    await db.flowEdges.add({ workflowId, sourceBlockId, targetBlockId: ids[i + 1] ?? 0, createdAt: 0 });
  return ids as [number, number, ...number[]];
}

const order = async (workflowId: number) => (await readFlowBlocks(workflowId)).map(({ name, sortOrder }) => [name, sortOrder]);

test('an inserted block stands right behind the chosen one and leaves earlier ones alone', async () => {
  const workflowId = await createWorkflow('Line', '');
  await createFlowBlock(block(workflowId, 'saw', 0));
  const drill = await createFlowBlock(block(workflowId, 'drill', 2));
  await createFlowBlock(block(workflowId, 'pack', 3));

  // The 99 is overwritten: drill stands at 2, so the new block takes 3 and pack moves from 3 to 4.
  // The gap at 1 stays, since only blocks from place 3 on are raised.
  await insertFlowBlock(block(workflowId, 'inspect', 99), drill);

  expect(await order(workflowId)).toEqual([
    ['saw', 0],
    ['drill', 2],
    ['inspect', 3],
    ['pack', 4],
  ]);
});

test('deleting a block takes the arrows at it, deleting a workflow takes only what is its own', async () => {
  const [kept, gone] = [await createWorkflow('Kept', ''), await createWorkflow('Gone', '')];
  const [, middle] = await chain(kept, 'a', 'b', 'c', 'd');
  await chain(gone, 'x', 'y');

  await deleteFlowBlock(middle);
  await deleteWorkflow(gone);

  expect(await db.workflows.toCollection().primaryKeys()).toEqual([kept]);
  expect(await order(kept)).toEqual([
    ['a', 0],
    ['c', 2],
    ['d', 3],
  ]);
  // Of a→b, b→c and c→d only the last is left, as the other two touch the deleted b. The arrow x→y
  // went with its workflow.
  expect(await db.flowEdges.count()).toBe(1);
});

test('a change removes what it passes as unset, keeps the rest and is audited; a move is not', async () => {
  const id = await createFlowBlock({
    ...block(1, ' <b>Saw</b> ', 0),
    changeoverTimeSec: 600,
    linkedSessionId: 5,
    mudaTypes: ['waiting'],
  });
  // A key passed as undefined removes the field, while a key left out, such as
  // `changeoverTimeSec`, leaves the stored value alone.
  await updateFlowBlock(id, { linkedSessionId: undefined, cycleTimeSec: 12 });
  await moveFlowBlock(id, 0.05, 0.9);

  const stored = await db.flowBlocks.get(id);
  expect(stored).toMatchObject({ name: 'Saw', changeoverTimeSec: 600, cycleTimeSec: 12, mudaTypes: ['waiting'], posX: 0.05 });
  expect(stored).not.toHaveProperty('linkedSessionId');
  // Two entries for three writes: `moveFlowBlock` updates the table without logging.
  expect((await db.auditLog.toArray()).map(({ action }) => action)).toEqual(['create', 'update']);
});

test('a workflow from a template comes whole or not at all', async () => {
  const texts = { name: 'My line', description: '', blockNames: english.templates.production.blocks.split('\n') };
  const id = await createWorkflowFromTemplate(PRODUCTION_TEMPLATE, texts);
  const blocks = await readFlowBlocks(id);
  expect(blocks.map(({ name }) => name).join()).toMatch(/^Goods Receipt,.*,Shipping$/);
  // Place 3 is the setup block. Its template names no waste, so the empty list comes from
  // `blocksOf`.
  expect(blocks[3]).toMatchObject({ type: 'setup', changeoverTimeSec: 600, sortOrder: 3, mudaTypes: [] });

  // IndexedDB cannot store a function, so this ninth block fails only after the workflow and eight
  // blocks have been added. The transaction has to take all of them back, which leaves the counts
  // below at the first workflow's 1 and 8.
  const unstorable = { type: 'process', nameKey: '', estimatedTimeSec: (() => 0) as never } as const;
  const failing = { ...PRODUCTION_TEMPLATE, blocks: [...PRODUCTION_TEMPLATE.blocks, unstorable] };
  await expect(createWorkflowFromTemplate(failing, texts)).rejects.toThrow();
  expect(await db.workflows.count()).toBe(1);
  expect(await db.flowBlocks.count()).toBe(8);
});

test('damaged blocks are readable', async () => {
  // Added straight to the table, past `createFlowBlock`. When read, an unknown type becomes
  // "custom", missing fields get defaults, and optional values of the wrong kind are gone.
  const damaged = { workflowId: 1, type: 'teleport', cycleTimeSec: '12', posX: Number.NaN, linkedSessionId: true };
  await db.flowBlocks.add(damaged as never);
  const [read] = await readFlowBlocks(1);
  expect(read).toMatchObject({ type: 'custom', name: '', mudaTypes: [], sortOrder: 0 });
  expect(read).not.toHaveProperty('cycleTimeSec');
  expect(read).not.toHaveProperty('posX');
  // The database throws when it is asked for the steps of such a session.
  expect(read).not.toHaveProperty('linkedSessionId');
});

test('the demo stream is seeded once, links the sessions that are there, and joins an open transaction', async () => {
  await db.sessions.bulkAdd([4, 5, 6].map((id) => session(id)));
  // The outer transaction spans all tables, because an inner one can join only if its own tables
  // are covered. The second call finds the workflow of the first and adds nothing.
  await db.transaction('rw', db.tables, async () => {
    await seedDemoWorkflow();
    await seedDemoWorkflow();
  });
  const [workflow, ...more] = await db.workflows.toArray();
  expect(more).toEqual([]);
  const blocks = await readFlowBlocks(workflow?.id ?? 0);
  // The sessions 4, 5 and 6 have the places 0, 1 and 2. Place 2 gives 6 to the second block, place
  // 1 gives 5 to the fourth and place 0 gives 4 to the fifth; the sixth block asks for place 3,
  // which does not exist.
  expect(blocks.map(({ linkedSessionId }) => linkedSessionId)).toEqual([
    undefined,
    6,
    undefined,
    5,
    4,
    undefined,
    undefined,
    undefined,
  ]);
  expect(await db.auditLog.count()).toBe(0);
});
