import { focusableIn } from './useFocusTrap';

/** Where a control stands or stood: it and each element around it, from the inside out, among its siblings. */
export type Place = readonly { element: Element; parent: Element; siblings: readonly Element[] }[];

export function placeOf(control: Element): Place {
  const place: Place[number][] = [];
  for (let element = control; element.parentElement && element !== document.body; element = element.parentElement) {
    place.push({ element, parent: element.parentElement, siblings: [...element.parentElement.children] });
  }
  return place;
}

/** Gives the focus to what has taken the place, else to what stands nearest to it. Tells whether anything took it. */
export function focusPlace(place: Place): boolean {
  return place.some(({ element, parent, siblings }, level) => {
    // What lies over the page has nothing to do with what is beside it.
    if (!parent.isConnected || parent === document.body) return false;
    const index = siblings.indexOf(element);
    const isThere = (sibling: Element) => sibling.parentElement === parent;
    const next = siblings.slice(index + 1).find(isThere);
    const previous = siblings.slice(0, index).findLast(isThere);

    const around = [...parent.children];
    const start = previous ? around.indexOf(previous) + 1 : 0;
    const arrived = around.slice(start, next && around.indexOf(next)).flatMap(controlsIn);
    // What leads on comes first. In the next row of a list it is the button that was pressed in this one.
    return [
      ...arrived.filter((control) => control.matches('.btn-primary, .btn-go')),
      ...arrived,
      ...[next, previous].map((row) => row && follow(place.slice(0, level), row)),
      ...around.slice(start).flatMap(controlsIn),
      ...around.slice(0, start).flatMap(controlsIn).reverse(),
    ].some(takesFocus);
  });
}

/** Whether nobody can see it any more: taken away, or kept out of sight until it is opened again. */
export const isGone = (element: Element) => !element.isConnected || element.closest('[hidden]') !== null;

const controlsIn = (element: Element) => [element, ...focusableIn(element)];

/** What stands in a row where the path leads to in another one. */
function follow(path: Place, row: Element): Element | undefined {
  const found = path.reduceRight<Element | undefined>(
    (around, { element, siblings }) => around?.children[siblings.indexOf(element)],
    row,
  );
  return found?.tagName === path[0]?.element.tagName ? found : undefined;
}

/** What is hidden doesn't take it. Fields are left out: on a phone they would open the keyboard. */
function takesFocus(control: Element | undefined): boolean {
  if (!(control instanceof HTMLElement) || control.tabIndex < 0 || control.matches(':disabled, input, textarea')) return false;
  if (isGone(control)) return false;
  control.focus();
  return document.activeElement === control;
}
