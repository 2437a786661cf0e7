/*
 * Writes each line as a `tspan` that returns to the same x and moves down from the one before.
 */
import type { SVGProps } from 'react';
import { lineHeight, TEXT_SIZE } from './labelLayout';
import { withKeys } from './series';

interface TextLinesProps extends SVGProps<SVGTextElement> {
  lines: readonly string[];
  x: number;
  /** Of the first line. */
  y: number;
}

/** A text on several lines. */
export function TextLines({ lines, ...text }: TextLinesProps) {
  // The caller's attributes come after the defaults and so replace them.
  return (
    <text fontSize={TEXT_SIZE} fill="var(--chart-label)" {...text}>
      {withKeys(lines.map((line) => ({ line }))).map(({ key, line }) => (
        <tspan key={key} x={text.x} dy={key > 0 ? lineHeight() : undefined}>
          {line}
        </tspan>
      ))}
    </text>
  );
}
