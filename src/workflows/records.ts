import { logAudit } from '../db/audit';
import { db } from '../db/schema';
import type { FlowBlock, Workflow } from '../db/types';
import { sanitizeFields } from '../lib/text';
import { insertPlan } from './insertPlan';
import { blocksOf, type WorkflowTemplate, type WorkflowTexts } from './templates';

const WORKFLOW_TEXTS = { name: 100, description: 500 };
const BLOCK_TEXTS = { customTypeName: 50, name: 100, notes: 500 };

/** What a new block is made of; its place on the canvas comes later. */
export type NewFlowBlock = Omit<FlowBlock, 'id' | 'posX' | 'posY' | 'createdAt' | 'updatedAt'>;

export async function createWorkflow(name: string, description: string, parentWorkflowId?: number): Promise<number> {
  const now = Date.now();
  const workflow = {
    ...sanitizeFields({ name, description }, WORKFLOW_TEXTS),
    parentWorkflowId,
    createdAt: now,
    updatedAt: now,
  };
  const id = await db.workflows.add({ ...workflow });
  await logAudit('workflow', id, 'create', null, { ...workflow, id });
  return id;
}

/** Creates the workflow with all its blocks at once, so that no screen sees it half finished. */
export async function createWorkflowFromTemplate(template: WorkflowTemplate, texts: WorkflowTexts): Promise<number> {
  return db.transaction('rw', db.workflows, db.flowBlocks, db.auditLog, async () => {
    const workflowId = await createWorkflow(texts.name, texts.description);
    for (const block of blocksOf(template, texts)) await createFlowBlock({ ...block, workflowId });
    return workflowId;
  });
}

export async function updateWorkflow(id: number, changes: Partial<Omit<Workflow, 'id'>>): Promise<void> {
  const written = { ...changes, ...sanitizeFields(changes, WORKFLOW_TEXTS), updatedAt: Date.now() };
  const before = await db.workflows.get(id);
  await db.workflows.update(id, { ...written });
  await logAudit('workflow', id, 'update', before, written);
}

/** Deletes the workflow with its blocks and arrows. */
export async function deleteWorkflow(id: number): Promise<void> {
  const before = await db.workflows.get(id);
  await db.transaction('rw', db.workflows, db.flowBlocks, db.flowEdges, async () => {
    await db.flowEdges.where('workflowId').equals(id).delete();
    await db.flowBlocks.where('workflowId').equals(id).delete();
    await db.workflows.delete(id);
  });
  await logAudit('workflow', id, 'delete', before);
}

export async function createFlowBlock(block: NewFlowBlock): Promise<number> {
  const now = Date.now();
  const texts = sanitizeFields(block, BLOCK_TEXTS);
  const record = {
    ...block,
    ...texts,
    customTypeName: texts.customTypeName || undefined,
    createdAt: now,
    updatedAt: now,
  };
  const id = await db.flowBlocks.add({ ...record });
  await logAudit('flowBlock', id, 'create', null, { ...record, id });
  return id;
}

/** Creates the block right behind another one; the later ones make room. */
export async function insertFlowBlock(block: NewFlowBlock, afterId: number): Promise<number> {
  return db.transaction('rw', db.flowBlocks, db.auditLog, async () => {
    const blocks = await db.flowBlocks.where('workflowId').equals(block.workflowId).toArray();
    const { sortOrder, raised } = insertPlan(blocks, afterId);
    for (const later of raised) await updateFlowBlock(later.id, { sortOrder: later.sortOrder + 1 });
    return createFlowBlock({ ...block, sortOrder });
  });
}

/** A change whose value is undefined removes that field. */
export async function updateFlowBlock(id: number, changes: Partial<Omit<FlowBlock, 'id'>>): Promise<void> {
  const written = { ...changes, ...sanitizeFields(changes, BLOCK_TEXTS), updatedAt: Date.now() };
  const before = await db.flowBlocks.get(id);
  await db.flowBlocks.update(id, { ...written });
  await logAudit('flowBlock', id, 'update', before, written);
}

/** Deletes the block with the arrows at it; the other blocks keep their places in the order. */
export async function deleteFlowBlock(id: number): Promise<void> {
  const before = await db.flowBlocks.get(id);
  if (!before) return;
  await db.transaction('rw', db.flowBlocks, db.flowEdges, async () => {
    await db.flowEdges.where('sourceBlockId').equals(id).or('targetBlockId').equals(id).delete();
    await db.flowBlocks.delete(id);
  });
  await logAudit('flowBlock', id, 'delete', before);
}

/** Stores where the block stands on the canvas: too small a change for the audit trail. */
export async function moveFlowBlock(id: number, posX: number, posY: number): Promise<void> {
  await db.flowBlocks.update(id, { posX, posY, updatedAt: Date.now() });
}
