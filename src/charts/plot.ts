import type { Scale } from './ticks';

export const FRAME = { width: 600, height: 300 };
export const chartMargins = { top: 20, right: 20, bottom: 50, left: 65 };

/** The area inside the margins. */
export const PLOT = {
  left: chartMargins.left,
  right: FRAME.width - chartMargins.right,
  top: chartMargins.top,
  bottom: FRAME.height - chartMargins.bottom,
  width: FRAME.width - chartMargins.left - chartMargins.right,
  height: FRAME.height - chartMargins.top - chartMargins.bottom,
};

export function valueToY(scale: Scale, value: number): number {
  return PLOT.bottom - ((value - scale.bottom) / scale.range) * PLOT.height;
}
