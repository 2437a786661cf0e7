import { type DOMAttributes, useCallback, useRef, useState } from 'react';

/** Text would end in any field that it is dropped on. */
const DATA_TYPE = 'application/x-item';

/** For the element that is dragged and dropped on. */
export type DragHandlers = Pick<DOMAttributes<HTMLElement>, 'onDragStart' | 'onDragOver' | 'onDrop' | 'onDragEnd'>;

/**
 * Puts an item into the place of another one, by dragging or by two presses: the first takes it, the second names the place.
 * `dragging` and `press` stay the same functions, so that a long list draws only the rows that change.
 */
export function useReorder<T extends string | number>(onMove: (taken: T, target: T) => void) {
  const [taken, setTaken] = useState<T>();
  const [over, setOver] = useState<T>();
  const letGo = () => {
    setTaken(undefined);
    setOver(undefined);
  };
  const dropOn = (target: T) => {
    if (taken !== undefined && taken !== target) onMove(taken, target);
    letGo();
  };
  const latest = useRef({ taken, letGo, dropOn });
  latest.current = { taken, letGo, dropOn };

  const dragging = useCallback(
    (item: T): DragHandlers => ({
      onDragStart: ({ target, currentTarget, dataTransfer }) => {
        // Not a link, a picture or a text inside.
        if (target !== currentTarget) return;
        dataTransfer.effectAllowed = 'move';
        // Some browsers drag nothing that carries no data.
        dataTransfer.setData(DATA_TYPE, String(item));
        setTaken(item);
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
    [],
  );
  const press = useCallback((item: T) => {
    if (latest.current.taken === undefined) setTaken(item);
    else latest.current.dropOn(item);
  }, []);
  /** Where the taken item would come to stand. */
  const under = taken === undefined || over === taken ? undefined : over;
  return { taken, under, dragging, press };
}
