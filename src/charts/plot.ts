import { clampNumber } from '../lib/format';
import { arrangeLabels, labelDepth, widestFigure, widestText, withRoomAtLeft } from './labelLayout';
import type { Scale } from './ticks';

const TOP = 20;
const TICK_DISTANCE = 8;
const LABEL_DISTANCE = 18;

/** The area in which the data of a chart stand, in pixels. */
export interface Plot {
  left: number;
  right: number;
  top: number;
  bottom: number;
  /** From one x position to the next. */
  slot: number;
  x: (position: number) => number;
  y: (value: number) => number;
}

interface PlotWishes {
  scale: Scale;
  tickTexts: readonly string[];
  xLabels: readonly string[];
  /** What each position needs where it has a slot of its own. Otherwise the first and the last one stand on the edges. */
  leastSlot?: number;
  /** With more labels than this they are turned, even if they would fit. */
  mostLevelLabels: number;
  /** Room for texts below the data. */
  below?: number;
}

/** The plot and its labels, with the size of the whole drawing: as wide as its place, unless the slots need more. */
export function layOutPlot(place: number, wishes: PlotWishes) {
  const { scale, tickTexts, xLabels, leastSlot, mostLevelLabels, below = 0 } = wishes;
  const hasSlots = leastSlot !== undefined;
  const lastLabel = widestText(xLabels.slice(-1)) / 2;
  const margin = hasSlots ? TICK_DISTANCE : clampNumber(lastLabel, TICK_DISTANCE, place / 8);
  const ticksEnd = widestFigure(tickTexts) + TICK_DISTANCE;
  const { width, labels, ...columns } = withRoomAtLeft(ticksEnd, place / 4, (left) => {
    const positions = Math.max(1, hasSlots ? xLabels.length : xLabels.length - 1);
    const slot = Math.max((place - left - margin) / positions, leastSlot ?? 0);
    const right = left + positions * slot;
    const x = (position: number) => left + (hasSlots ? position + 0.5 : position) * slot;
    return { left, right, slot, x, width: right + margin, labels: arrangeLabels(xLabels, x, right + margin, mostLevelLabels) };
  });

  const bottom = TOP + clampNumber(place * 0.38, 150, 360);
  const labelY = bottom + LABEL_DISTANCE + below;
  const plot: Plot = {
    ...columns,
    top: TOP,
    bottom,
    y: (value) => bottom - ((value - scale.bottom) / scale.range) * (bottom - TOP),
  };
  return { plot, labels, labelY, ticksX: columns.left - TICK_DISTANCE, width, height: labelY + labelDepth(labels) + 4 };
}
