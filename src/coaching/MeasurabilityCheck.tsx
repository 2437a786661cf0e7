/*
 * Asks a fixed set of multiple-choice questions about how the current state is measured and shows
 * a coloured rating of the answers. The questions come from a table, so drawing and handling are
 * the same for all of them. A click sends the parent a complete new value; when that comes back,
 * the rating is computed afresh and not stored here.
 */
import { IconClipboardCheck } from '@tabler/icons-react';
import { useTranslation } from 'react-i18next';
import type { Measurability } from '../db/types';
import { RATING_COLORS } from './ratingColors';
import { type MeasurabilityRating, rateMeasurability } from './reflection';

/**
 * Typed as a record over all ratings, so a rating added to the type won't compile until it has a
 * text here.
 */
const RATING_TEXTS: Record<MeasurabilityRating, string> = {
  green: 'page.measGreen',
  yellow: 'page.measYellow',
  red: 'page.measRed',
};

/**
 * The text fields hold translation keys, not words to display.
 */
interface CheckQuestion<F extends keyof Measurability = keyof Measurability> {
  field: F;
  text: string;
  /**
   * The empty string marks a question as unanswered and is therefore excluded as an option. With
   * the default F the type accepts the values of any field, so an option list must be matched to
   * its own field by hand.
   */
  options: { value: Exclude<Measurability[F], ''>; text: string }[];
}

/**
 * Drawn in this order. The values are what ends up in the entry, so changing one affects answers
 * already stored, whereas a text key can be swapped freely.
 */
const CHECK_QUESTIONS: CheckQuestion[] = [
  {
    field: 'isNumerical',
    text: 'page.measNumerical',
    options: [
      { value: 'yes', text: 'page.measYes' },
      { value: 'partial', text: 'page.measPartial' },
      { value: 'no', text: 'page.measNo' },
    ],
  },
  {
    field: 'dataSource',
    text: 'page.measDataSource',
    options: [
      { value: 'measured', text: 'page.measMeasured' },
      { value: 'system', text: 'page.measSystem' },
      { value: 'observed', text: 'page.measObserved' },
      { value: 'estimated', text: 'page.measEstimated' },
    ],
  },
  {
    field: 'frequency',
    text: 'page.measFrequency',
    options: [
      { value: 'daily', text: 'page.measDaily' },
      { value: 'weekly', text: 'page.measWeekly' },
      { value: 'monthly', text: 'page.measMonthly' },
      { value: 'rarely', text: 'page.measRarely' },
    ],
  },
  {
    field: 'valueType',
    text: 'page.measValueType',
    options: [
      { value: 'process', text: 'page.measProcess' },
      { value: 'result', text: 'page.measResult' },
      { value: 'both', text: 'page.measBoth' },
    ],
  },
];

interface MeasurabilityCheckProps {
  value: Measurability;
  /**
   * Receives the whole object, a copy with one field changed, so the other answers are kept.
   */
  onChange: (value: Measurability) => void;
}

/** Four short questions on how well the current state is backed by numbers. */
export function MeasurabilityCheck({ value, onChange }: MeasurabilityCheckProps) {
  const { t } = useTranslation('coaching');
  // Can be empty, in which case no rating chip is drawn.
  const rating = rateMeasurability(value);
  return (
    <section className="flex flex-col gap-4 rounded-control border border-line p-3 sm:p-4">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <h3 className="flex items-center gap-2 text-sm font-semibold wrap-anywhere">
          <IconClipboardCheck size={20} aria-hidden className="text-primary" />
          {t('page.measurabilityCheck')}
        </h3>
        {rating && <span className={`chip font-semibold ${RATING_COLORS[rating]}`}>{t(RATING_TEXTS[rating])}</span>}
      </div>
      {CHECK_QUESTIONS.map(({ field, text, options }) => (
        <fieldset key={field}>
          <legend className="label">{t(text)}</legend>
          <div className="flex flex-wrap gap-2">
            {options.map((option) => {
              // An unanswered field matches no option, so no button appears pressed. Clicking a
              // chosen option sets the same value again; it doesn't take the answer back.
              const chosen = value[field] === option.value;
              return (
                <button
                  key={option.value}
                  type="button"
                  aria-pressed={chosen}
                  onClick={() => onChange({ ...value, [field]: option.value })}
                  className="btn btn-outline grow px-2 sm:grow-0 sm:px-3"
                >
                  {t(option.text)}
                </button>
              );
            })}
          </div>
        </fieldset>
      ))}
    </section>
  );
}
