import type { FlowBlock, FlowEdge } from '../db/types';
import { clampNumber } from '../lib/text';

export interface Point {
  x: number;
  y: number;
}

/** Centres of the blocks by id, as fractions of the canvas. */
export type Positions = Record<number, Point>;

export interface Connection {
  sourceId: number;
  targetId: number;
  label?: string;
}

export const CARD_WIDTH = 170;

/** The room that a card of usual height needs, with a gap for the arrow and its insert button. */
const CELL = { width: 230, height: 166 };
const ROW_GAP = 24;
const TIGHT_ROW_GAP = 12;
const FRAME_BORDERS = 2;

function gridSize(count: number): { columns: number; rows: number } {
  const columns = Math.max(1, Math.ceil(Math.sqrt(count)));
  return { columns, rows: Math.max(1, Math.ceil(count / columns)) };
}

/** Centres of the cells of a grid, filled row by row. */
export function gridPositions(count: number): Point[] {
  const { columns, rows } = gridSize(count);
  return Array.from({ length: count }, (_, i) => ({
    x: ((i % columns) + 0.5) / columns,
    y: (Math.floor(i / columns) + 0.5) / rows,
  }));
}

export function canvasHeight(count: number): number {
  return clampNumber(80 * count + 120, 320, 500);
}

/**
 * The size in pixels below which the cards of the grid would cover each other, the tallest of them included. Rows rather
 * move together than outgrow the frame by a few pixels, which would only swallow a swipe.
 */
export function leastSurface(count: number, tallestCard = 0): { width: number; height: number } {
  const { columns, rows } = gridSize(count);
  const fits = rows * (tallestCard + TIGHT_ROW_GAP) <= canvasHeight(count) - FRAME_BORDERS;
  const rowHeight = Math.max(CELL.height, tallestCard + (fits ? TIGHT_ROW_GAP : ROW_GAP));
  return { width: columns * CELL.width, height: rows * rowHeight };
}

/** Keeps the centre of a card off the border of the canvas. */
export function clampToCanvas({ x, y }: Point): Point {
  return { x: clampNumber(x, 0.05, 0.95), y: clampNumber(y, 0.05, 0.95) };
}

export function isUnplaced({ posX, posY }: FlowBlock): boolean {
  return posX === undefined && posY === undefined;
}

/**
 * Where each block stands: where it stood before, else where it was put, else in its cell of the grid. A block that
 * comes between two others starts between them, and none starts on top of another while there is room.
 */
export function shownPositions(blocks: readonly FlowBlock[], before: Positions = {}): Positions {
  const grid = gridPositions(blocks.length);
  const shown: Positions = {};
  const unplaced: { id: number; wanted: Point }[] = [];
  for (const [i, block] of blocks.entries()) {
    const { id, posX, posY } = block;
    const cell = grid[i] ?? { x: 0.5, y: 0.5 };
    const previous = before[id];
    if (previous) shown[id] = previous;
    else if (!isUnplaced(block)) shown[id] = clampToCanvas({ x: posX ?? cell.x, y: posY ?? cell.y });
    else unplaced.push({ id, wanted: between(before[blocks[i - 1]?.id ?? 0], before[blocks[i + 1]?.id ?? 0]) ?? cell });
  }
  for (const { id, wanted } of unplaced) shown[id] = freePlace(wanted, Object.values(shown), blocks.length);
  return shown;
}

/** Whether a block that was put nowhere would stand elsewhere when the canvas is opened anew. */
export function wouldMove(blocks: readonly FlowBlock[], shown: Positions): boolean {
  const anew = shownPositions(blocks);
  return blocks.filter(isUnplaced).some(({ id }) => anew[id]?.x !== shown[id]?.x || anew[id]?.y !== shown[id]?.y);
}

function between(a: Point | undefined, b: Point | undefined): Point | undefined {
  return a && b && { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
}

const RASTER = Array.from({ length: 19 }, (_, i) => (i + 1) / 20);
const RASTER_POINTS = RASTER.flatMap((y) => RASTER.map((x) => ({ x, y })));
/** How much farther away a cell of the grid may be than a point that is in line with nothing. */
const GRID_PREFERENCE = 0.15;

/** The wanted point when no card is near it, else the nearest one among those that cover the least of other cards. */
function freePlace(wanted: Point, taken: readonly Point[], count: number): Point {
  const least = leastSurface(count);
  const width = (CARD_WIDTH + 10) / least.width;
  const height = (CELL.height - 10) / Math.max(least.height, canvasHeight(count));
  const covered = (at: Point) =>
    taken.reduce(
      (area, card) => area + Math.max(0, width - Math.abs(at.x - card.x)) * Math.max(0, height - Math.abs(at.y - card.y)),
      0,
    );
  if (covered(wanted) === 0) return wanted;
  const inside = RASTER_POINTS.filter(
    ({ x, y }) => Math.min(x, 1 - x) >= Math.min(0.5, width / 2) && Math.min(y, 1 - y) >= Math.min(0.5, height / 2),
  );
  const rate = (handicap: number) => (at: Point) => ({
    at,
    cover: covered(at),
    distance: handicap + Math.hypot(at.x - wanted.x, at.y - wanted.y),
  });
  const rated = [...gridPositions(count).map(rate(0)), ...inside.map(rate(GRID_PREFERENCE))];
  return rated.reduce((best, next) => ((next.cover - best.cover || next.distance - best.distance) < 0 ? next : best)).at;
}

/** The stored arrows; where there are none, each block leads to the next. */
export function connectionsOf(blocks: readonly FlowBlock[], edges: readonly FlowEdge[]): Connection[] {
  if (edges.length > 0)
    return edges.map(({ sourceBlockId, targetBlockId, label }) => ({ sourceId: sourceBlockId, targetId: targetBlockId, label }));
  return blocks.slice(1).map((block, i) => ({ sourceId: blocks[i]?.id ?? 0, targetId: block.id }));
}

export interface Line {
  from: Point;
  to: Point;
}

/** How far an arrow keeps off what it joins. */
const ARROW_GAP = 8;

/** The line with both ends drawn in; null when nothing would be left of it. */
export function shortenLine({ from, to }: Line): Line | null {
  const dx = to.x - from.x;
  const dy = to.y - from.y;
  const length = Math.hypot(dx, dy);
  if (length <= 2 * ARROW_GAP) return null;
  const gap = ARROW_GAP / length;
  return {
    from: { x: from.x + dx * gap, y: from.y + dy * gap },
    to: { x: from.x + dx * (1 - gap), y: from.y + dy * (1 - gap) },
  };
}

/** Where the line from a point to the centre of a card meets the card, so that the arrow's head is not hidden under it. */
export function cardBorderPoint(from: Point, centre: Point, cardHeight: number): Point {
  const dx = from.x - centre.x;
  const dy = from.y - centre.y;
  const share = Math.min(1, CARD_WIDTH / 2 / Math.abs(dx), Math.max(1, cardHeight) / 2 / Math.abs(dy));
  return { x: centre.x + dx * share, y: centre.y + dy * share };
}

/** How many pixels to scroll in one frame when something is dragged to an edge of what is visible. */
export function edgePull(at: number, start: number, end: number): number {
  const zone = 40;
  return Math.round((Math.min(0, at - start - zone) + Math.max(0, at - end + zone)) / 4);
}
