/*
 * Gives components the stored workflows, their blocks and arrows, and figures worked out from
 * them. Each hook hands a query to `useDbQuery`, and those that read by an id list it as a
 * dependency. An id that is undefined or 0 never reaches the tables. Blocks are sorted in
 * `readFlowBlocks` alone, which the block list and the summary share.
 */
import { NOT_READ, readSteps, useDbQuery } from '../db/live';
import { db } from '../db/schema';
import type { FlowBlock, FlowEdge, Workflow } from '../db/types';
import { sumStepAverages } from '../figures/steps';
import { bySortOrder } from './insertPlan';
import { type WorkflowSummary, workflowSummary } from './summary';

export function useWorkflows(): Workflow[] {
  return useDbQuery(() => db.workflows.orderBy('createdAt').reverse().toArray(), [], NOT_READ);
}

export function useWorkflow(id: number | undefined): Workflow | undefined {
  return useDbQuery(async () => (id ? db.workflows.get(id) : undefined), [id]);
}

/** The blocks in their order. */
export async function readFlowBlocks(workflowId: number): Promise<FlowBlock[]> {
  // The sort settles equal places by id, so the order stays the same from one read to the next.
  return (await db.flowBlocks.where('workflowId').equals(workflowId).toArray()).sort(bySortOrder);
}

export function useFlowBlocks(workflowId: number | undefined): FlowBlock[] {
  return useDbQuery(async () => (workflowId ? readFlowBlocks(workflowId) : []), [workflowId], NOT_READ);
}

export function useFlowEdges(workflowId: number | undefined): FlowEdge[] {
  return useDbQuery(
    async () => (workflowId ? db.flowEdges.where('workflowId').equals(workflowId).sortBy('id') : []),
    [workflowId],
    NOT_READ,
  );
}

/** Null without a workflow, undefined while it is being read. */
export function useWorkflowSummary(workflowId: number | undefined): WorkflowSummary | null | undefined {
  return useDbQuery(async () => (workflowId ? workflowSummary(await readFlowBlocks(workflowId)) : null), [workflowId]);
}

/** What one cycle of the session's current recording takes on average; null where nothing is timed yet. */
export function useSessionCycleTimeSec(sessionId: number | undefined): number | null {
  // The sum is divided by 1000, so 12 500 gives 12.5; `||` turns a sum of 0 into null.
  return useDbQuery(
    async () => (sessionId ? sumStepAverages(await readSteps(sessionId)) / 1000 || null : null),
    [sessionId],
    null,
  );
}
