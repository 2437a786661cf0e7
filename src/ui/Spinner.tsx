/**
 * Draws a turning ring in the surrounding text colour: a faint circle under a stronger quarter
 * arc, hidden from assistive technology.
 */
const SPINNER_SIZES = { sm: 16, md: 20, lg: 24 };

/**
 * Radius 10 plus half the stroke of 4 just fills the 24-unit box.
 */
export function Spinner({ size = 'md', className = '' }: { size?: keyof typeof SPINNER_SIZES; className?: string }) {
  return (
    <svg
      width={SPINNER_SIZES[size]}
      height={SPINNER_SIZES[size]}
      viewBox="0 0 24 24"
      className={`animate-spin ${className}`}
      fill="none"
      stroke="currentColor"
      strokeWidth={4}
      aria-hidden="true"
    >
      <circle cx={12} cy={12} r={10} opacity={0.25} />
      <path d="M2 12A10 10 0 0 1 12 2" opacity={0.75} />
    </svg>
  );
}
