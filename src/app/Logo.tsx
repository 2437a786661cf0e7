/**
 * Draws the name as two lines of SVG text, each filled with its own gradient. A table holds the
 * position, weight and colours of both lines, and `dark`, which is on by default, picks the pair
 * of colours.
 */
interface LogoProps {
  /** Classes that set its size. */
  className?: string;
  /** Colours for a dark ground. */
  dark?: boolean;
}

const LINES = [
  { text: 'Quor', y: 220, weight: 300, dark: ['#e2e8f0', '#cbd5e1'], light: ['#1e293b', '#334155'] },
  { text: 'Vanta', y: 340, weight: 700, dark: ['#60a5fa', '#06b6d4'], light: ['#2563eb', '#0891b2'] },
];

export function Logo({ className = 'h-7', dark = true }: LogoProps) {
  return (
    <svg viewBox="0 0 512 512" className={className} aria-hidden="true">
      {LINES.map((line) => {
        const [from, to] = dark ? line.dark : line.light;
        // Ids count for the whole document, so this one names line and theme, as in
        // `logo-Quor-dark`. Otherwise a light and a dark logo on one page could take each other's
        // colours.
        const gradient = `logo-${line.text}-${dark ? 'dark' : 'light'}`;
        return (
          <g key={line.text}>
            <linearGradient id={gradient}>
              <stop offset="0" stopColor={from} />
              <stop offset="1" stopColor={to} />
            </linearGradient>
            <text
              x={256}
              y={line.y}
              textAnchor="middle"
              fontFamily="'Segoe UI', 'Helvetica Neue', Arial, sans-serif"
              fontSize={120}
              fontWeight={line.weight}
              letterSpacing={6}
              fill={`url(#${gradient})`}
            >
              {line.text}
            </text>
          </g>
        );
      })}
    </svg>
  );
}
