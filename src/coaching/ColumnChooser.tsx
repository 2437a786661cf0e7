/*
 * Draws a floating panel of checkboxes, sorted into titled sections, for choosing which table
 * columns are seen. It keeps no state of its own: the ticks come from the list of visible ids, and
 * a click reports the id to the parent, which has to pass back a new list. The backdrop behind it
 * reports the wish to close.
 */
import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { MenuBackdrop } from '../ui/MenuBackdrop';
import type { ReflectionColumn } from './columns';

/**
 * Questions and meta columns share one section. A column whose group is missing from this table
 * would not be listed at all, so a new group needs a place here.
 */
const SECTIONS = [
  { title: 'table.questionsGroup', groups: ['question', 'meta'] },
  { title: 'table.kpisGroup', groups: ['kpi'] },
  { title: 'table.customGroup', groups: ['custom'] },
];

interface ColumnChooserProps {
  columns: ReflectionColumn[];
  visible: string[];
  onToggle: (id: string) => void;
  onClose: () => void;
}

/** The list of columns to tick, hanging from its button. */
export function ColumnChooser({ columns, visible, onToggle, onClose }: ColumnChooserProps) {
  const { t } = useTranslation('coaching');
  const list = useRef<HTMLDivElement>(null);
  // Runs once on opening and scrolls only as far as needed to bring the panel into view.
  useEffect(() => {
    list.current?.scrollIntoView({ block: 'nearest' });
  }, []);
  return (
    <>
      <MenuBackdrop className="z-40" onClose={onClose} />
      <div
        ref={list}
        className="card absolute top-full right-3 z-50 max-h-[50dvh] w-72 scroll-mb-6 max-w-[calc(100%-1.5rem)] overflow-y-auto p-3 shadow-lg"
      >
        {SECTIONS.map(({ title, groups }) => {
          const own = columns.filter(({ group }) => groups.includes(group));
          // A section without columns is dropped together with its title.
          if (own.length === 0) return null;
          return (
            <fieldset key={title} className="not-first:mt-3">
              <legend className="text-xs font-semibold text-soft">{t(title)}</legend>
              {own.map(({ id, label }) => (
                <label key={id} className="flex min-h-11 items-center gap-3 text-sm">
                  <input
                    type="checkbox"
                    checked={visible.includes(id)}
                    onChange={() => onToggle(id)}
                    className="size-5 flex-none accent-fill-primary"
                  />
                  <span className="min-w-0 break-words">{label}</span>
                </label>
              ))}
            </fieldset>
          );
        })}
      </div>
    </>
  );
}
