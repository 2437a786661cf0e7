/*
 * Condenses the blocks of a workflow into one set of totals, in which a time or cost that a block
 * lacks counts as 0.
 */
import type { FlowBlock } from '../db/types';
import { sum } from '../figures/steps';

export interface WorkflowSummary {
  blockCount: number;
  totalEstimatedSec: number;
  totalCycleTimeSec: number;
  totalCostEur: number;
  /**
   * Counts blocks, not kinds of waste: a block marked with two kinds adds 1.
   */
  wasteBlockCount: number;
}

export function workflowSummary(blocks: readonly FlowBlock[]): WorkflowSummary {
  return {
    blockCount: blocks.length,
    totalEstimatedSec: sum(blocks.map((block) => block.estimatedTimeSec ?? 0)),
    totalCycleTimeSec: sum(blocks.map((block) => block.cycleTimeSec ?? 0)),
    totalCostEur: sum(blocks.map((block) => block.costEur ?? 0)),
    wasteBlockCount: blocks.filter((block) => block.mudaTypes.length > 0).length,
  };
}
