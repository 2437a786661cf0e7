import { type LabelLayout, lineHeight } from './labelLayout';
import { TextLines } from './TextLines';

interface AxisLabelsProps {
  layout: LabelLayout;
  x: (position: number) => number;
  /** Of their first line. */
  y: number;
}

/** The labels below an axis. */
export function AxisLabels({ layout: { turned, every, lines }, x, y }: AxisLabelsProps) {
  return lines.map((label, position) => {
    if (position % every !== 0) return null;
    const at = x(position);
    return (
      <TextLines
        key={at}
        lines={label}
        x={at}
        y={turned ? y - ((label.length - 1) * lineHeight()) / 2 : y}
        textAnchor={turned ? 'end' : 'middle'}
        transform={turned ? `rotate(-45 ${at} ${y})` : undefined}
      />
    );
  });
}
