import { expect, test } from 'vitest';
import type { FlowBlock, FlowEdge } from '../db/types';
import {
  CARD_WIDTH,
  canvasHeight,
  cardBorderPoint,
  connectionsOf,
  gridPositions,
  leastSurface,
  type Positions,
  shortenLine,
  shownPositions,
} from './canvasGeometry';

const blocks = (...ids: (number | Partial<FlowBlock>)[]) =>
  ids.map((id) => (typeof id === 'number' ? { id } : id)) as unknown as FlowBlock[];

/** Pairs of cards that cover each other on the smallest surface. */
function overlaps(positions: Positions): string[] {
  const cards = Object.entries(positions);
  const { width, height } = leastSurface(cards.length);
  const surfaceHeight = Math.max(height, canvasHeight(cards.length));
  return cards.flatMap(([a, p], i) =>
    cards
      .slice(i + 1)
      .filter(([, q]) => Math.abs(p.x - q.x) * width < CARD_WIDTH && Math.abs(p.y - q.y) * surfaceHeight < 130)
      .map(([b]) => `${a}/${b}`),
  );
}

test('the grid is filled row by row', () => {
  expect(gridPositions(0)).toEqual([]);
  expect(gridPositions(2).map(({ x, y }) => [x, y])).toEqual([
    [0.25, 0.5],
    [0.75, 0.5],
  ]);
  const [first, , third, fourth] = gridPositions(5);
  expect(first).toEqual({ x: 1 / 6, y: 0.25 });
  expect(third?.x).toBeCloseTo(5 / 6);
  expect(fourth).toEqual({ x: 1 / 6, y: 0.75 });
});

test.each([1, 2, 3, 4, 8, 9, 12, 13, 30, 60])('%d new cards do not cover each other', (count) => {
  const ids = Array.from({ length: count }, (_, i) => i + 1);
  const shown = shownPositions(blocks(...ids));
  expect(Object.values(shown)).toEqual(gridPositions(count));
  expect(overlaps(shown)).toEqual([]);
});

test('rows grow with the tallest card, but not for a few pixels beyond the frame', () => {
  expect(leastSurface(9, 110)).toEqual(leastSurface(9));
  expect(leastSurface(9, 207).height).toBeGreaterThan(3 * 207);
  expect(leastSurface(8, 150).height).toBeLessThan(canvasHeight(8));
});

test('cards stay where they are when others come and go, and a new one covers none of them', () => {
  const before = shownPositions(blocks(1, 2, 3, 4, 5, 6, 7, 8));
  const inserted = shownPositions(blocks(1, 2, 3, 9, 4, 5, 6, 7, 8), before);
  expect(inserted).toMatchObject(before);
  expect(overlaps(inserted)).toEqual([]);

  const { 2: _, ...others } = inserted;
  expect(shownPositions(blocks(1, 3, 9, 4, 5, 6, 7, 8), inserted)).toEqual(others);
});

test('a block inserted where there is room starts between its neighbours', () => {
  const apart = { 1: { x: 0.1, y: 0.2 }, 2: { x: 0.9, y: 0.8 } };
  expect(shownPositions(blocks(1, 3, 2), apart)[3]).toEqual({ x: 0.5, y: 0.5 });
});

test('stored places win over the grid, on the canvas even when they lie beside it', () => {
  const shown = shownPositions(blocks({ id: 1, posX: 0.5, posY: 0.05 }, { id: 2, posX: 7, posY: -3 }, { id: 3, posX: 0.4 }));
  expect(shown).toEqual({ 1: { x: 0.5, y: 0.05 }, 2: { x: 0.95, y: 0.05 }, 3: { x: 0.4, y: 0.75 } });
});

test('stored arrows replace the chain of blocks', () => {
  expect(connectionsOf(blocks(4, 2, 9), [])).toEqual([
    { sourceId: 4, targetId: 2 },
    { sourceId: 2, targetId: 9 },
  ]);
  const edge = { sourceBlockId: 4, targetBlockId: 9, label: 'rework' } as FlowEdge;
  expect(connectionsOf(blocks(4, 2, 9), [edge])).toEqual([{ sourceId: 4, targetId: 9, label: 'rework' }]);
});

test('an arrow ends at the border of its card, and there is none between cards that lie on each other', () => {
  expect(cardBorderPoint({ x: 0, y: 50 }, { x: 300, y: 50 }, 100)).toEqual({ x: 215, y: 50 });
  expect(cardBorderPoint({ x: 300, y: 400 }, { x: 300, y: 50 }, 100)).toEqual({ x: 300, y: 100 });
  expect(shortenLine({ from: { x: 0, y: 0 }, to: { x: 100, y: 0 } })).toEqual({ from: { x: 8, y: 0 }, to: { x: 92, y: 0 } });
  const centre = { x: 300, y: 50 };
  expect(shortenLine({ from: centre, to: cardBorderPoint(centre, centre, 0) })).toBeNull();
});
