const chartPalette = [
  '#3b82f6',
  '#10b981',
  '#f59e0b',
  '#f43f5e',
  '#8b5cf6',
  '#06b6d4',
  '#f97316',
  '#ec4899',
  '#14b8a6',
  '#6366f1',
] as const;

/** The colour of the series or recording with this index; the eleventh starts again at the first. */
export function paletteColor(index: number): string {
  return chartPalette[index % chartPalette.length] as string;
}
