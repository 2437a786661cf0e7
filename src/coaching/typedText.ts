/**
 * A typed text without its markup, and where the caret stands in it: a caret inside or behind what was removed moves to
 * the place of the cut instead of jumping to the end.
 */
export function withoutMarkup(text: string, caret: number, max: number): { text: string; caret: number } {
  let kept = '';
  let from = 0;
  let newCaret = caret;
  for (const match of text.matchAll(/<[^>]*>/g)) {
    const end = match.index + match[0].length;
    newCaret -= Math.max(0, Math.min(end, caret) - match.index);
    kept += text.slice(from, match.index);
    from = end;
  }
  return { text: (kept + text.slice(from)).slice(0, max), caret: Math.min(newCaret, max) };
}
