import { expect, test } from 'vitest';
import type { FlowBlock, FlowEdge } from '../db/types';
import { CARD_WIDTH, canvasLayout, cardBorderPoint, connectionsOf, leastSurface, shortenLine } from './canvasGeometry';

const blocks = (...ids: (number | Partial<FlowBlock>)[]) =>
  ids.map((id) => (typeof id === 'number' ? { id } : id)) as unknown as FlowBlock[];
const upTo = (count: number) => Array.from({ length: count }, (_, i) => i + 1);

/** Pairs of cards that cover each other on the smallest surface. */
function overlaps(shown: FlowBlock[]): string[] {
  const layout = canvasLayout(shown);
  const { width, height } = leastSurface(layout);
  const cards = Object.entries(layout.positions);
  return cards.flatMap(([a, p], i) =>
    cards
      .slice(i + 1)
      .filter(([, q]) => Math.abs(p.x - q.x) * width < CARD_WIDTH - 10 && Math.abs(p.y - q.y) * height < 115)
      .map(([b]) => `${a}/${b}`),
  );
}

test('blocks that nobody has dragged stand in the grid, row by row in their order', () => {
  expect(Object.values(canvasLayout(blocks(9, 4)).positions).toSorted((a, b) => a.x - b.x)).toEqual([
    { x: 0.25, y: 0.5 },
    { x: 0.75, y: 0.5 },
  ]);
  const { positions, rows } = canvasLayout(blocks(1, 2, 7, 3, 4));
  expect(positions).toMatchObject({ 1: { x: 1 / 6, y: 0.25 }, 7: { x: 2.5 / 3, y: 0.25 }, 3: { x: 1 / 6, y: 0.75 } });
  expect(rows).toBe(2);
});

test('however many they are, no card covers another, and the canvas grows with the rows and the tallest card', () => {
  for (const count of [1, 2, 3, 8, 13, 60]) expect(overlaps(blocks(...upTo(count)))).toEqual([]);
  expect(leastSurface(canvasLayout(blocks(...upTo(60)))).height).toBeGreaterThan(15 * 150);
  expect(leastSurface(canvasLayout(blocks(...upTo(9))), 207).height).toBeGreaterThan(3 * 207);
});

test('what was dragged keeps its place and leaves its cell free; what would lie under it moves on', () => {
  const before = canvasLayout(blocks(...upTo(9))).positions;
  const aside = { id: 5, posX: 0.55, posY: 0.52 };
  const shown = canvasLayout(blocks(1, 2, 3, 4, aside, 6, 7, 8, 9)).positions;
  expect(shown).toEqual({ ...before, 5: { x: expect.closeTo(0.55), y: expect.closeTo(0.52) } });

  const onTheLast = blocks({ id: 1, posX: 5 / 6, posY: 5 / 6 }, ...upTo(9).slice(1));
  const { positions, rows, stretch } = canvasLayout(onTheLast);
  expect(positions[9]).toEqual({ x: 1 / 6, y: 3.5 / 4 });
  expect([rows, stretch]).toEqual([4, 4 / 3]);
  for (const count of [10, 13, 20]) expect(overlaps([...onTheLast, ...blocks(...upTo(count).slice(9))])).toEqual([]);
});

test('a damaged place lies on the canvas, too', () => {
  const { positions } = canvasLayout(blocks({ id: 1, posX: 7, posY: -3 }, { id: 2, posX: -1, posY: 1e9 }, { id: 3, posX: 0.4 }));
  for (const { x, y } of Object.values(positions)) expect([x, y].every((share) => share > 0 && share < 1)).toBe(true);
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
