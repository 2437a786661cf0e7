import { useDbQuery } from '../db/live';
import { repairRecords } from '../db/recordShape';
import { db } from '../db/schema';
import { FLOW_BLOCK_TYPES, type FlowBlock, type FlowEdge, type Workflow } from '../db/types';
import { sumStepAverages } from '../figures/steps';
import { bySortOrder } from './insertPlan';
import { type WorkflowSummary, workflowSummary } from './summary';

/** What the lists hold until they have been read: the very same list, so that a screen can tell it from an empty one. */
export const NOT_READ: never[] = [];

export function useWorkflows(): Workflow[] {
  return useDbQuery(
    async () => repairRecords('workflows', await db.workflows.orderBy('createdAt').reverse().toArray()),
    [],
    NOT_READ,
  );
}

export function useWorkflow(id: number | undefined): Workflow | undefined {
  return useDbQuery(async () => (id ? repairRecords('workflows', [await db.workflows.get(id)])[0] : undefined), [id]);
}

/** The blocks in their order, with damaged fields made good: one bad record must not take the screen down. */
export async function readFlowBlocks(workflowId: number): Promise<FlowBlock[]> {
  const stored = await db.flowBlocks.where('workflowId').equals(workflowId).toArray();
  const typed = stored.map((block) => (FLOW_BLOCK_TYPES.includes(block.type) ? block : { ...block, type: 'custom' }));
  return repairRecords('flowBlocks', typed).sort(bySortOrder);
}

export function useFlowBlocks(workflowId: number | undefined): FlowBlock[] {
  return useDbQuery(async () => (workflowId ? readFlowBlocks(workflowId) : []), [workflowId], NOT_READ);
}

export function useFlowEdges(workflowId: number | undefined): FlowEdge[] {
  return useDbQuery(
    async () =>
      workflowId ? repairRecords('flowEdges', await db.flowEdges.where('workflowId').equals(workflowId).sortBy('id')) : [],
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
  return useDbQuery(
    async () => {
      if (!sessionId) return null;
      const steps = await db.steps.where('sessionId').equals(sessionId).toArray();
      return sumStepAverages(steps) / 1000 || null;
    },
    [sessionId],
    null,
  );
}
