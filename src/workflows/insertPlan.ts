import type { FlowBlock } from '../db/types';

type Ordered = Pick<FlowBlock, 'id' | 'sortOrder'>;

/** The order in which the blocks of a workflow follow each other. */
export function bySortOrder(a: Ordered, b: Ordered): number {
  return a.sortOrder - b.sortOrder || a.id - b.id;
}

/** The position behind all blocks. */
export function nextSortOrder(blocks: readonly Ordered[]): number {
  return Math.max(-1, ...blocks.map((block) => block.sortOrder)) + 1;
}

/**
 * The position right behind a block, and the blocks that have to make room by one, the last one first.
 * Behind a block that is gone means in front of all.
 */
export function insertPlan<T extends Ordered>(blocks: readonly T[], afterId: number): { sortOrder: number; raised: T[] } {
  const after = blocks.find((block) => block.id === afterId);
  const sortOrder = after ? after.sortOrder + 1 : 0;
  const raised = blocks.filter((block) => block.sortOrder >= sortOrder).sort((a, b) => bySortOrder(b, a));
  return { sortOrder, raised };
}
