const count = (text: string, letters: RegExp) => text.match(letters)?.length ?? 0;

/** What a field keeps free at its end, so that no figure runs under the unit that stands there. Sizes are in rem. */
export function unitRoom(unit: string, textSize = 0.875): string {
  // Blanks and points are narrow, Chinese, Japanese and Korean letters are as wide as they are high.
  const ems = 0.62 * unit.length - 0.27 * count(unit, /[ /.]/g) + 0.38 * count(unit, /[⺀-힣]/g);
  return `${ems * textSize + 1.25}rem`;
}
