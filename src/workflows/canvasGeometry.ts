import type { FlowBlock, FlowEdge } from '../db/types';
import { clampNumber } from '../lib/format';

export interface Point {
  x: number;
  y: number;
}

/** Centres of the blocks by id, as fractions of the canvas. */
type Positions = Record<number, Point>;

interface Connection {
  sourceId: number;
  targetId: number;
  label?: string;
}

export const CARD_WIDTH = 170;

/** The room that a card of usual height needs, with a gap for the arrow and its insert button. */
const CELL = { width: 230, height: 166 };
const ROW_GAP = 24;
/** So many stand side by side on a wide screen. */
const MOST_COLUMNS = 4;
const LEAST_HEIGHT = 320;
const LEAST_MARGIN = 0.05;

function gridSize(count: number): { columns: number; rows: number } {
  const columns = clampNumber(Math.ceil(Math.sqrt(count)), 1, MOST_COLUMNS);
  return { columns, rows: Math.max(1, Math.ceil(count / columns)) };
}

/** The size in pixels below which the cards of the grid would cover each other, the tallest of them included. */
export function leastSurface({ columns, rows }: CanvasLayout, tallestCard = 0): { width: number; height: number } {
  const rowHeight = Math.max(CELL.height, tallestCard + ROW_GAP);
  return { width: columns * CELL.width, height: Math.max(LEAST_HEIGHT, rows * rowHeight) };
}

/** Keeps the centre of a card off the border of the canvas. */
export function clampToCanvas({ x, y }: Point): Point {
  const clamp = (share: number) => clampNumber(share, LEAST_MARGIN, 1 - LEAST_MARGIN);
  return { x: clamp(x), y: clamp(y) };
}

interface CanvasLayout {
  positions: Positions;
  columns: number;
  rows: number;
  /** How much longer the canvas is than the grid by which stored places are measured. */
  stretch: number;
}

/** Nearer than this, in cells of the grid, one card hides another. */
const COVERING = 0.7;

/**
 * What was dragged stands where it was put, every other block in its cell of the grid. Where a dragged one lies in the way,
 * it moves on with those behind it, and the canvas gets as many rows as that takes.
 */
export function canvasLayout(blocks: readonly FlowBlock[]): CanvasLayout {
  const { columns, rows: leastRows } = gridSize(blocks.length);
  /** From here on a place is counted in cells. */
  const draggedTo = ({ posX, posY }: FlowBlock): Point | undefined =>
    posX === undefined || posY === undefined
      ? undefined
      : {
          x: clampNumber(posX, LEAST_MARGIN, 1 - LEAST_MARGIN) * columns,
          y: clampNumber(posY * leastRows, LEAST_MARGIN, blocks.length - LEAST_MARGIN),
        };
  const dragged = blocks.flatMap((block) => draggedTo(block) ?? []);
  const isCovered = (at: Point) => dragged.some(({ x, y }) => Math.abs(x - at.x) < COVERING && Math.abs(y - at.y) < COVERING);
  const centre = (cell: number): Point => ({ x: (cell % columns) + 0.5, y: Math.floor(cell / columns) + 0.5 });

  let next = 0;
  const places = blocks.map((block) => {
    const place = draggedTo(block);
    while (!place && isCovered(centre(next))) next++;
    const cell = next++;
    return { id: block.id, ...(place ?? centre(cell)) };
  });
  const rows = Math.max(leastRows, ...places.map(({ y }) => Math.ceil(y)));
  const positions = Object.fromEntries(places.map(({ id, x, y }) => [id, { x: x / columns, y: y / rows }]));
  return { positions, columns, rows, stretch: rows / leastRows };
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
