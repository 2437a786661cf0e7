import { IconPlus } from '@tabler/icons-react';
import { Fragment, type RefObject, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { FlowBlock, FlowEdge, Session } from '../db/types';
import { formatPercent, labelled } from '../i18n/format';
import { Spoken } from '../ui/Spoken';
import { useFailureToast } from '../ui/useFailureToast';
import { usePrinting } from '../ui/usePrinting';
import { CARD_WIDTH, canvasLayout, cardBorderPoint, connectionsOf, leastSurface, type Point } from './canvasGeometry';
import { FlowBlockCard } from './FlowBlockCard';
import { FlowEdgeArrow } from './FlowEdgeArrow';
import { moveFlowBlock } from './records';
import { useBlockDrag } from './useBlockDrag';

/** What an upright sheet leaves for the surface, in pixels: enough for four cards side by side. */
const SHEET_WIDTH = 800;

interface WorkflowCanvasProps {
  blocks: FlowBlock[];
  edges: FlowEdge[];
  sessions: Session[];
  onEditBlock: (block: FlowBlock) => void;
  onDeleteBlock: (block: FlowBlock) => void;
  onInsertBetween?: (sourceId: number) => void;
}

export function WorkflowCanvas({ blocks, edges, sessions, onEditBlock, onDeleteBlock, onInsertBetween }: WorkflowCanvasProps) {
  const { t } = useTranslation('session');
  const reportFailure = useFailureToast();
  const surface = useRef<HTMLDivElement>(null);
  const { height, cardHeights, ...screen } = useSizes(surface, blocks);
  const printing = usePrinting();
  const width = printing ? SHEET_WIDTH : screen.width;
  const layout = useMemo(() => canvasLayout(blocks), [blocks]);
  /** Where a block is being dragged to. The others make room once its place is stored. */
  const [moved, setMoved] = useState<{ blocks: FlowBlock[]; place: Record<number, Point> }>();
  const positions = moved?.blocks === blocks ? { ...layout.positions, ...moved.place } : layout.positions;
  /** Tells those who can't see it where a block was put. */
  const [dropped, setDropped] = useState('');
  const nameOf = (id: number) => blocks.find((block) => block.id === id)?.name ?? '';
  const { dragged, start, dropClick, push, release, surfaceHandlers } = useBlockDrag(
    surface,
    (id, at) => setMoved({ blocks, place: { [id]: at } }),
    (id, { x, y }) => {
      setDropped(labelled(nameOf(id), `x ${formatPercent(x * 100)}, y ${formatPercent(y * 100)}`));
      moveFlowBlock(id, x, y * layout.stretch).catch(reportFailure);
    },
  );

  // The cards are made apart from their places, so that a drag moves them without drawing them anew.
  const cards = useMemo(() => {
    const sessionsById = new Map(sessions.map((session) => [session.id, session]));
    return blocks.map((block) => ({
      id: block.id,
      name: block.name,
      card: (
        <FlowBlockCard
          block={block}
          linkedSession={sessionsById.get(block.linkedSessionId ?? 0)}
          onEdit={() => onEditBlock(block)}
          onDelete={() => onDeleteBlock(block)}
        />
      ),
    }));
  }, [blocks, sessions, onEditBlock, onDeleteBlock]);

  const pixels = ({ x, y }: Point): Point => ({ x: x * width, y: y * height });
  const joined = connectionsOf(blocks, edges).flatMap(({ sourceId, targetId, label }) => {
    const [source, target] = [positions[sourceId], positions[targetId]];
    return source && target ? [{ key: `${sourceId}-${targetId}`, sourceId, targetId, label, source, target }] : [];
  });

  /** Behind the block that they follow, for the Tab key as for the eye. */
  const insertButtons = (id: number) =>
    onInsertBetween &&
    joined
      .filter(({ sourceId }) => sourceId === id)
      .map(({ key, sourceId, targetId, source, target }) => (
        <button
          key={key}
          type="button"
          title={t('analysis.insertBlock')}
          aria-label={labelled(t('analysis.insertBlock'), `${nameOf(sourceId)} → ${nameOf(targetId)}`)}
          onClick={() => onInsertBetween(sourceId)}
          // The sign lies above the cards, the room for the finger around it below them and their buttons.
          className="group print:hidden -m-5.5 absolute grid size-11 place-items-center rounded-full outline-none"
          style={{ left: `${(source.x + target.x) * 50}%`, top: `${(source.y + target.y) * 50}%` }}
        >
          <span className="relative z-20 grid size-6 place-items-center rounded-full border border-line bg-card text-ink/50 outline-offset-2 outline-primary group-hover:text-ink group-focus-visible:text-ink group-focus-visible:outline-2 pointer-coarse:text-ink">
            <IconPlus size={16} aria-hidden />
          </span>
        </button>
      ));

  const least = leastSurface(layout, Math.max(0, ...Object.values(cardHeights)));

  return (
    // At its end a swipe would go on as one to the page before.
    <div className="overflow-x-auto overscroll-x-contain rounded-card border border-line bg-ground">
      <div
        ref={surface}
        className="relative min-w-full select-none overflow-hidden"
        style={{ width: printing ? SHEET_WIDTH : least.width, height: least.height }}
        {...surfaceHandlers}
      >
        {/* A sheet that lies across is wider, and the lines with it. */}
        <svg
          viewBox={`0 0 ${width} ${height}`}
          preserveAspectRatio="none"
          className="pointer-events-none absolute inset-0 size-full"
          aria-hidden="true"
        >
          {joined.map(({ key, source, target, targetId, label }) => {
            const from = pixels(source);
            const to = cardBorderPoint(from, pixels(target), cardHeights[targetId] ?? 0);
            return <FlowEdgeArrow key={key} x1={from.x} y1={from.y} x2={to.x} y2={to.y} label={label} />;
          })}
        </svg>
        {cards.map(({ id, name, card }) => {
          const at = positions[id];
          if (!at) return null;
          return (
            <Fragment key={id}>
              <div
                className={`absolute flex h-0 w-0 items-center justify-center ${dragged?.id === id ? 'z-30' : 'z-10 focus-within:z-20'}`}
                style={{ left: `${at.x * 100}%`, top: `${at.y * 100}%` }}
              >
                {/* biome-ignore lint/a11y/useSemanticElements: a card is no set of form fields */}
                <div
                  role="group"
                  aria-label={name}
                  data-block-id={id}
                  draggable
                  // Else a draggable card around the canvas would be dragged by its blocks.
                  onDragStart={(event) => {
                    event.preventDefault();
                    event.stopPropagation();
                  }}
                  onPointerDown={(event) => start(event, id, at)}
                  onClickCapture={dropClick}
                  // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move it
                  tabIndex={0}
                  aria-keyshortcuts="ArrowLeft ArrowRight ArrowUp ArrowDown"
                  onKeyDown={(event) => push(event, id, at)}
                  onKeyUp={release}
                  onBlur={release}
                  className={`flex-none scroll-m-2 touch-manipulation rounded-card transition-[scale] ${dragged?.id === id ? `cursor-grabbing ${dragged.byTouch ? 'scale-105 ring-3 ring-primary' : ''}` : 'cursor-grab'}`}
                  style={{ width: CARD_WIDTH }}
                >
                  {card}
                </div>
              </div>
              {insertButtons(id)}
            </Fragment>
          );
        })}
      </div>
      <Spoken text={dropped} />
    </div>
  );
}

/** The size of the surface and the height of each card, in pixels. */
function useSizes(surface: RefObject<HTMLDivElement | null>, blocks: FlowBlock[]) {
  const [sizes, setSizes] = useState<{ width: number; height: number; cardHeights: Record<number, number> }>({
    width: 600,
    height: 400,
    cardHeights: {},
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other blocks are other cards to observe
  useLayoutEffect(() => {
    const element = surface.current;
    if (!element) return;
    const cards = [...element.querySelectorAll<HTMLElement>('[data-block-id]')];
    const observer = new ResizeObserver(() => {
      const cardHeights = Object.fromEntries(cards.map((card) => [card.dataset.blockId, card.offsetHeight]));
      setSizes({ width: element.clientWidth, height: element.clientHeight, cardHeights });
    });
    for (const observed of [element, ...cards]) observer.observe(observed);
    return () => observer.disconnect();
  }, [blocks, surface]);
  return sizes;
}
