import type { BackupTable } from './recordShape';

/** A record as an older version wrote it, into a database or into a file. */
export type OlderRecord = Record<string, unknown>;

/** The coach once stood in `hancho`, and a flag marked the session that the calculator shows. */
export function upgradeSession(session: OlderRecord): void {
  session.coach ??= session.hancho ?? '';
  delete session.hancho;
  delete session.useCalculator;
}

/**
 * Blocks of value streams once had a place also when nobody had dragged them: the middle of a cell in a grid of up to six
 * columns, or a point of a raster. They find theirs by themselves.
 */
export function upgradeFlowBlock(block: OlderRecord): void {
  if (looksUndragged(block) && !block.isDragged) {
    delete block.posX;
    delete block.posY;
  }
  delete block.isDragged;
}

function looksUndragged({ posX, posY }: { posX?: unknown; posY?: unknown }): boolean {
  return [posX, posY].every((share) => Math.abs(Number(share) * 120 - Math.round(Number(share) * 120)) < 1e-9);
}

/** The block as a file holds it. Where somebody dragged it to a place like those, it says so. */
export function flowBlockForFile<B extends { posX?: number; posY?: number }>(block: B): B {
  return looksUndragged(block) ? { ...block, isDragged: true } : block;
}

const UPGRADES: Partial<Record<BackupTable, (record: OlderRecord) => void>> = {
  sessions: upgradeSession,
  flowBlocks: upgradeFlowBlock,
};

/** A file's record as the upgrades of a database would have left it. No file tells its version: a present record stays as it is. */
export function upgradedRecord(table: BackupTable, record: OlderRecord): OlderRecord {
  const upgrade = UPGRADES[table];
  if (!upgrade) return record;
  const upgraded = { ...record };
  upgrade(upgraded);
  return upgraded;
}
