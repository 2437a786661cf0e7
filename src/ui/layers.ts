/** Something that lies over the page: a dialog, a panel, an open list. */
interface Layer {
  onEscape: () => void;
  onBack: () => void;
}

const open: { readonly current: Layer }[] = [];

/** Escape and Back go to the layer opened last. It stays open until the returned function is called. */
export function openLayer(layer: { readonly current: Layer }): () => void {
  if (open.length === 0) document.addEventListener('keydown', hearEscape);
  open.push(layer);
  coverPage();
  return () => {
    open.splice(open.indexOf(layer), 1);
    if (open.length === 0) document.removeEventListener('keydown', hearEscape);
  };
}

function hearEscape(event: KeyboardEvent) {
  if (event.key === 'Escape') open.at(-1)?.current.onEscape();
}

/** Puts an entry above that of the page, for Back to leave. Absent until Back is followed. */
let putCover: (() => void) | undefined;

function coverPage() {
  if (open.length > 0) putCover?.();
}

/**
 * From now on Back, on the device and in the browser, closes what lies over the page instead of leaving the page.
 *
 * A layer that is closed otherwise leaves its entry in the history: taking that out needs a moment in which the page may
 * change. The next layer uses it, the next page takes its place, and Back passes over it.
 */
export function closeLayersOnBack(): void {
  const { history } = window;
  const pushState = history.pushState.bind(history);
  let isCovered = Boolean(history.state?.isCover);
  let page = history.state?.idx;
  // Back to the page's own entry must not move the page; what belongs to a change of page is done with that.
  history.scrollRestoration = 'manual';

  putCover = () => {
    if (isCovered) return;
    page = history.state?.idx;
    pushState({ ...history.state, isCover: true }, '');
    isCovered = true;
  };
  history.pushState = (...entry) => {
    if (isCovered) history.replaceState(...entry);
    else pushState(...entry);
    isCovered = false;
    // A panel may stay open over the next page.
    setTimeout(coverPage);
  };
  window.addEventListener('popstate', () => {
    const isUncovered = isCovered && history.state?.idx === page;
    isCovered = Boolean(history.state?.isCover);
    if (!isUncovered) return;
    const top = open.at(-1);
    if (!top) return history.back();
    top.current.onBack();
    // Another one may lie below it, or it stays for an answer.
    setTimeout(coverPage);
  });
}
