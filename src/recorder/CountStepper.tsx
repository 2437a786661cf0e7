interface CountStepperProps {
  label: string;
  value: number;
  onLess: () => void;
  onMore: () => void;
  /** What makes a button inert: its bound, or a host that allows no change. */
  lessDisabled?: boolean;
  moreDisabled?: boolean;
}

/** A count with a button on each side; on phones the count stands above its buttons. */
export function CountStepper({ label, value, onLess, onMore, lessDisabled, moreDisabled }: CountStepperProps) {
  return (
    <fieldset className="flex min-w-0 flex-col items-center gap-1" aria-label={label}>
      <span className="text-sm text-soft">{label}</span>
      <span className="flex w-23 flex-wrap items-center justify-between sm:w-auto sm:gap-1">
        <button
          type="button"
          className="btn btn-icon btn-outline text-xl"
          aria-label={`− ${label}`}
          disabled={lessDisabled}
          onClick={onLess}
        >
          −
        </button>
        <output className="order-first w-full text-center text-2xl font-bold tabular-nums sm:order-none sm:w-14">{value}</output>
        <button
          type="button"
          className="btn btn-icon btn-outline text-xl"
          aria-label={`+ ${label}`}
          disabled={moreDisabled}
          onClick={onMore}
        >
          +
        </button>
      </span>
    </fieldset>
  );
}
