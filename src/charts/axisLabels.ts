import { shortenApart, textWidth } from '../lib/text';

/** How the labels of an axis stand: level or turned by 45 degrees, and only every so-many-th where they would collide. */
export interface LabelLayout {
  turned: boolean;
  every: number;
  /** How far turned labels reach down from their end. */
  depth: number;
}

export function widestText(texts: readonly string[], size: number): number {
  return texts.reduce((most, text) => Math.max(most, textWidth(text, size)), 0);
}

/** The size, or a smaller one at which the widest text fits into the room. */
export function fittingSize(texts: readonly string[], size: number, room: number): number {
  return Math.min(size, (size * room) / widestText(texts, size));
}

/** The same, but not much smaller: rather than that, some texts are left out. */
export function readableSize(texts: readonly string[], size: number, room: number): number {
  return Math.max(fittingSize(texts, size, room), size * 0.8);
}

/** The texts, shortened where the widest of them is wider than the room. */
export function fittingTexts(texts: readonly string[], size: number, room: number): readonly string[] {
  const widest = texts.reduce((most, text) => (textWidth(text, size) > textWidth(most, size) ? text : most), '');
  const share = room / textWidth(widest, size);
  return share < 1 ? shortenApart(texts, Math.floor(widest.length * share) - 1) : texts;
}

export function arrangeLabels(labels: readonly string[], spacing: number, size: number, mostLevel: number): LabelLayout {
  const widest = widestText(labels, size);
  const turned = labels.length > mostLevel || (labels.length > 1 && widest + size / 2 > spacing);
  return turned
    ? { turned, every: Math.max(1, Math.ceil((1.5 * size) / spacing)), depth: widest * Math.SQRT1_2 }
    : { turned, every: 1, depth: 0 };
}

/** How far the written labels reach to the left and to the right. */
export function labelReach(labels: readonly string[], x: (position: number) => number, size: number, layout: LabelLayout) {
  const reach = { left: Number.POSITIVE_INFINITY, right: 0 };
  for (let position = 0; position < labels.length; position += layout.every) {
    const width = textWidth(labels[position] ?? '', size);
    reach.left = Math.min(reach.left, x(position) - width * (layout.turned ? Math.SQRT1_2 : 0.5));
    reach.right = Math.max(reach.right, x(position) + (layout.turned ? 0 : width / 2));
  }
  return reach;
}

/**
 * Tells which of `count` labels to write where each takes the room of `positions` positions: every so-many-th, and none
 * that would reach over the end, where the total or, around a circle, the first one stands.
 */
export function everyNth(positions: number, count: number): (index: number) => boolean {
  const every = Math.max(1, Math.ceil(positions));
  return (index) => index % every === 0 && index + every <= count;
}
