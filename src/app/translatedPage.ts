/** By what was taken out of the page: what stands there instead. */
const standIns = new WeakMap<Node, ChildNode>();

/** A translator's texts stand in elements that nobody else makes any more. */
const isText = (node: Node) => node instanceof Text || node.nodeName === 'FONT';

/**
 * A browser that translates the page puts its own texts in the place of ours, or elements around them. React knows nothing
 * of that: it would fail when it takes such a text away, and change one that nobody sees. From now on its changes reach
 * what stands there; a text that changes returns to its place, where the browser finds and translates it again.
 */
export function followTranslator(): void {
  const observer = new MutationObserver(follow);
  observer.observe(document, { childList: true, subtree: true });
  const { removeChild, insertBefore } = Node.prototype;

  /** The child of the parent that stands for this one, if any does. */
  const present = (parent: Node, child: Node) => {
    if (child.parentNode === parent) return child;
    follow(observer.takeRecords(), observer);
    let node: Node | null = standInOf(child);
    while (node && node.parentNode !== parent) node = node.parentNode?.nodeName === 'FONT' ? node.parentNode : null;
    return node;
  };
  Node.prototype.removeChild = function <T extends Node>(this: Node, child: T): T {
    const node = present(this, child);
    if (node) removeChild.call(this, node);
    return child;
  };
  Node.prototype.insertBefore = function <T extends Node>(this: Node, node: T, before: Node | null): T {
    insertBefore.call(this, node, before && present(this, before));
    return node;
  };
}

function standInOf(node: Node): ChildNode {
  const next = standIns.get(node);
  return next ? standInOf(next) : (node as ChildNode);
}

function follow(changes: MutationRecord[], observer: MutationObserver): void {
  const taken = new Set<Node>();
  changes.forEach((change, i) => {
    if (change.type === 'characterData') takePlaceBack(change.target);
    for (const node of change.addedNodes) takePlaceBack(node);
    const [text] = change.removedNodes;
    if (!text || text.parentNode || !isText(text)) return;
    const standIn = putInPlace(change, changes[i - 1], changes[i + 1]).find((node) => !taken.has(node));
    if (!standIn) return;
    taken.add(standIn);
    standIns.set(text, standIn as ChildNode);
    observer.observe(text, { characterData: true });
  });
}

/** What has come where this change took a text away: with the change, just before it or right after it. */
function putInPlace(change: MutationRecord, before?: MutationRecord, after?: MutationRecord): Node[] {
  const { target, previousSibling, nextSibling } = change;
  const isBeside = (node: Node) => node === previousSibling || node === nextSibling;
  const isAfterHere = after?.target === target && after.previousSibling === previousSibling && after.nextSibling === nextSibling;
  return [...change.addedNodes, ...[...(before?.addedNodes ?? [])].filter(isBeside), ...(isAfterHere ? after.addedNodes : [])];
}

function takePlaceBack(text: Node): void {
  const standIn = standInOf(text);
  standIns.delete(text);
  if (standIn === text) return;
  if (text.parentNode) standIn.remove();
  else standIn.replaceWith(text);
}
