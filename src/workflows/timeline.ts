/*
 * Turns blocks into bars and totals for a timeline. Each block's time is worked out once by a
 * shared rule, which feeds the bar widths, the lead time and the processing time alike.
 */
import type { FlowBlock } from '../db/types';
import { sum } from '../figures/steps';
import { VALUE_ADDING_BLOCK_TYPES } from './blockTypes';

interface TimelineRow {
  block: FlowBlock;
  seconds: number;
  /** Of the longest bar, in percent; short times stay visible. */
  widthPct: number;
}

interface Timeline {
  rows: TimelineRow[];
  processingSec: number;
  waitingSec: number;
  leadSec: number;
  valueRatioPct: number;
}

const LEAST_WIDTH_PCT = 4;

/**
 * `??` lets a cycle time of 0 stand; only a missing one falls back to the estimate.
 */
function blockSeconds(block: FlowBlock): number {
  return block.cycleTimeSec ?? block.estimatedTimeSec ?? 0;
}

export function timelineOf(blocks: readonly FlowBlock[]): Timeline {
  // The 1 prevents a division by 0 where no block has a time.
  const longest = Math.max(1, ...blocks.map(blockSeconds));
  const rows = blocks.map((block) => {
    const seconds = blockSeconds(block);
    return { block, seconds, widthPct: Math.max(LEAST_WIDTH_PCT, (seconds / longest) * 100) };
  });
  const leadSec = sum(blocks.map(blockSeconds));
  const processingSec = sum(blocks.filter(({ type }) => VALUE_ADDING_BLOCK_TYPES.includes(type)).map(blockSeconds));
  return {
    rows,
    processingSec,
    waitingSec: leadSec - processingSec,
    leadSec,
    valueRatioPct: leadSec > 0 ? (processingSec / leadSec) * 100 : 0,
  };
}
