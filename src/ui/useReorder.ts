import { type DOMAttributes, type HTMLAttributes, useEffect, useMemo, useRef, useState } from 'react';

/** Text would end in any field that it is dropped on. */
const DATA_TYPE = 'application/x-item';

const ARROWS: Readonly<Partial<Record<string, Direction>>> = { ArrowUp: -1, ArrowDown: 1 };

/** One place up or down. */
export type Direction = -1 | 1;

/** For the element that is dragged and dropped on. */
export type DragHandlers = Pick<DOMAttributes<HTMLElement>, 'onDragStart' | 'onDragOver' | 'onDrop' | 'onDragEnd'>;

/** For the element that is pressed. Not a button: some browsers drag nothing by one. */
export type HandleProps = Pick<HTMLAttributes<HTMLElement>, 'role' | 'tabIndex' | 'aria-pressed' | 'onClick' | 'onKeyDown'>;

/**
 * Puts an item into the place of another one, by dragging or by two presses on handles: the first takes it, the second names
 * the place. Where the list takes single moves, too, the arrow keys make them. `dragging` and `handle` stay the same
 * functions, so that a long list draws only the rows that change.
 */
export function useReorder<T extends string | number>(
  onMove: (taken: T, target: T) => unknown,
  onNudge?: (item: T, direction: Direction) => Promise<unknown>,
) {
  const [taken, setTaken] = useState<T>();
  const [over, setOver] = useState<T>();
  const takenBy = useRef<Element>(null);
  const isMoving = useRef(false);
  const take = (item: T, by: Element) => {
    takenBy.current = by;
    setTaken(item);
  };
  const letGo = () => {
    takenBy.current = null;
    setTaken(undefined);
    setOver(undefined);
  };
  const dropOn = (target: T) => {
    if (taken !== undefined && taken !== target) onMove(taken, target);
    letGo();
  };
  const press = (item: T, handle: Element) => (taken === undefined ? take(item, handle) : dropOn(item));
  const nudge = async (item: T, direction: Direction) => {
    letGo();
    isMoving.current = true;
    await onNudge?.(item, direction);
    isMoving.current = false;
  };
  const actions = { take, letGo, dropOn, press, nudge: onNudge && nudge };
  const latest = useRef(actions);
  latest.current = actions;
  // It may be deleted, or get its first lap, before it has a new place.
  useEffect(() => {
    if (takenBy.current?.isConnected === false) latest.current.letGo();
  });

  const handlers = useMemo(
    () => ({
      dragging: (item: T): DragHandlers => ({
        onDragStart: ({ target, currentTarget, dataTransfer }) => {
          // Not a link, a picture or a text inside.
          if (target !== currentTarget) return;
          dataTransfer.effectAllowed = 'move';
          // Some browsers drag nothing that carries no data.
          dataTransfer.setData(DATA_TYPE, String(item));
          latest.current.take(item, currentTarget);
        },
        onDragOver: (event) => {
          event.preventDefault();
          setOver(item);
        },
        onDrop: (event) => {
          event.preventDefault();
          latest.current.dropOn(item);
        },
        onDragEnd: () => latest.current.letGo(),
      }),
      handle: (item: T, isTaken: boolean): HandleProps => ({
        role: 'button',
        tabIndex: 0,
        'aria-pressed': isTaken,
        onClick: ({ currentTarget }) => latest.current.press(item, currentTarget),
        onKeyDown: (event) => {
          const { nudge, press } = latest.current;
          const direction = nudge && ARROWS[event.key];
          if (!direction && event.key !== 'Enter' && event.key !== ' ') return;
          event.preventDefault();
          // A key that is held down goes on no faster than the item.
          if (event.repeat && (!direction || isMoving.current)) return;
          if (direction) void nudge(item, direction);
          else press(item, event.currentTarget);
        },
      }),
    }),
    [],
  );
  /** Where the taken item would come to stand. */
  const under = taken === undefined || over === taken ? undefined : over;
  return { taken, under, ...handlers };
}
