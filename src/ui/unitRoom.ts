import { textWidth } from '../lib/fitText';

/** What a field keeps free at its end, so that no figure runs under the unit that stands there. The text size is in rem. */
export function unitRoom(unit: string, textSize = 0.875): string {
  return `${textWidth(unit, textSize) + 1.125}rem`;
}
