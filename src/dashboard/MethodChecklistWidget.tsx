/*
 * Shows a method as a checklist with its goal, its lines to tick, a tip and the progress. The
 * lines are split out of one translated text, and a tick is nothing but a position in that list. A
 * click reports the position to the caller, and the box changes when the new positions come back.
 */
import { IconSquare, IconSquareCheckFilled } from '@tabler/icons-react';
import { useDomainTranslation } from '../i18n/domain';
import { formatPercent } from '../i18n/format';
import { roundTo } from '../lib/format';
import { approachLines, type Method, methodTextKey } from './methodCatalog';
import { WidgetFrame } from './WidgetFrame';

interface MethodChecklistWidgetProps {
  method: Method;
  /** Positions of the ticked lines. */
  checked: readonly number[];
  /**
   * Receives the position counted from 0, for setting a tick as well as for removing it.
   */
  onToggleLine: (line: number) => void;
  readOnly: boolean;
}

export function MethodChecklistWidget({ method, checked, onToggleLine, readOnly }: MethodChecklistWidgetProps) {
  const { t } = useDomainTranslation('session');
  // Ticks are kept by position, so a line inserted or moved in the translated text shifts the
  // existing ticks onto other lines. The languages need the same lines in the same order.
  const lines = approachLines(t(methodTextKey(method.id, 'steps')));
  // Two ticks on three lines give 67. Without lines the result is 0, as 0 / 0 would be NaN. More
  // ticks than lines would exceed 100, which is why the width of the bar is capped below.
  const progress = lines.length > 0 ? roundTo((checked.length / lines.length) * 100, 0) : 0;
  return (
    <WidgetFrame
      title={t(method.nameKey)}
      aside={<span className="text-xs text-soft uppercase">{t(`methods.${method.category}`)}</span>}
    >
      <p className="mb-2 text-sm text-soft">{t(methodTextKey(method.id, 'goal'))}</p>
      <ul>
        {lines.map((line, i) => {
          // The icon, the struck-out text and the pressed state for screen readers all follow from
          // this one value.
          const ticked = checked.includes(i);
          const Box = ticked ? IconSquareCheckFilled : IconSquare;
          return (
            <li key={line}>
              <button
                type="button"
                aria-pressed={ticked}
                disabled={readOnly}
                onClick={() => onToggleLine(i)}
                className="flex min-h-11 w-full items-center gap-3 rounded-control px-1 py-1.5 text-left text-sm hover:bg-raised disabled:opacity-70"
              >
                <Box size={20} aria-hidden className={`flex-none ${ticked ? 'text-good' : 'text-soft'}`} />
                <span className={ticked ? 'text-soft line-through' : ''}>{line}</span>
              </button>
            </li>
          );
        })}
      </ul>
      <p className="mt-2 border-l-2 border-primary pl-3 text-sm text-soft italic">{t(methodTextKey(method.id, 'tip'))}</p>
      {lines.length > 0 && (
        <div className="mt-3 flex items-center gap-3 text-xs text-soft tabular-nums">
          <div className="h-2 flex-1 overflow-hidden rounded-full bg-line">
            <div className="h-full rounded-full bg-good" style={{ width: `${Math.min(100, progress)}%` }} />
          </div>
          {checked.length}/{lines.length} ({formatPercent(progress)})
        </div>
      )}
    </WidgetFrame>
  );
}
