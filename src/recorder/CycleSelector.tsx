/*
 * Draws one tab for each cycle and, where the host allows it, a button that adds another. It keeps
 * no selection of its own: clicks and keys both end in select, which reports the index to the
 * host. Just one tab can be reached with the Tab key; from there the arrow keys, Home and End move
 * focus and selection together.
 */
import { type KeyboardEvent, memo } from 'react';
import { useTranslation } from 'react-i18next';
import { triggerHaptic } from '../ui/haptics';
import type { CycleSelectorProps } from './types';

const MAX_CYCLE_TABS = 999;

/** Where an arrow key leads from this tab; undefined for any other key. */
function tabAfterKey(key: string, current: number, count: number): number | undefined {
  // Wraps around at the end: of five tabs, the last leads to (4 + 1) % 5 = 0.
  if (key === 'ArrowRight') return (current + 1) % count;
  // Adding count first keeps the sum from going below zero: from tab 0 of five, (0 + 5 - 1) % 5 =
  // 4, whereas -1 % 5 would stay -1.
  if (key === 'ArrowLeft') return (current + count - 1) % count;
  if (key === 'Home') return 0;
  return key === 'End' ? count - 1 : undefined;
}

export const CycleSelector = memo(function CycleSelector({
  currentCycle,
  totalCycles,
  onSelect,
  onAddCycle,
  disabled,
}: CycleSelectorProps) {
  const { t } = useTranslation('recording');
  // currentCycle may lie past the last tab. With 5 of 5 no tab is selected, but index 4 still
  // takes the focus; otherwise the keyboard could not get in.
  const reachable = Math.min(currentCycle, totalCycles - 1);

  const select = (index: number) => {
    triggerHaptic('light');
    onSelect(index);
  };
  const moveByKey = (event: KeyboardEvent<HTMLElement>) => {
    const next = tabAfterKey(event.key, reachable, totalCycles);
    if (next === undefined) return;
    // Only for keys handled here, which would otherwise scroll the page as well.
    event.preventDefault();
    event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')[next]?.focus();
    select(next);
  };

  return (
    <div className="flex flex-wrap gap-1.5">
      <div
        role="tablist"
        tabIndex={-1}
        aria-label={t('cycleSelector.selectCycleAria')}
        className="contents"
        onKeyDown={moveByKey}
      >
        {Array.from({ length: totalCycles }, (_, index) => (
          <button
            // biome-ignore lint/suspicious/noArrayIndexKey: a tab is its cycle's index
            key={index}
            type="button"
            role="tab"
            aria-selected={index === currentCycle}
            tabIndex={index === reachable ? 0 : -1}
            className="btn btn-outline px-1 tabular-nums"
            onClick={() => select(index)}
          >
            Z{index + 1}
          </button>
        ))}
      </div>
      {onAddCycle && totalCycles < MAX_CYCLE_TABS && (
        <button
          type="button"
          className="btn btn-icon border-dashed border-line text-soft hover:text-ink"
          aria-label={t('cycleSelector.addCycleAria')}
          title={t('cycleSelector.addCycleTitle')}
          disabled={disabled}
          onClick={() => {
            triggerHaptic('medium');
            onAddCycle();
          }}
        >
          +
        </button>
      )}
    </div>
  );
});
