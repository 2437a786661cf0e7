import { type RefObject, useEffect } from 'react';

/** Shows it now and after every turn of the phone, until it is let go. */
export function keepInSight(show: () => void): () => void {
  const upright = matchMedia('(orientation: portrait)');
  show();
  upright.addEventListener('change', show);
  return () => upright.removeEventListener('change', show);
}

/** The row of the step that is being timed stands right beneath the recorder, which stays at the top meanwhile. */
export function useRowBeneathRecorder(row: RefObject<HTMLElement | null>, isTimed: boolean) {
  useEffect(() => {
    if (!isTimed) return;
    return keepInSight(() => {
      const recorder = document.querySelector<HTMLElement>('.recorder-held');
      if (!recorder) return;
      document.documentElement.style.setProperty('--recorder-height', `${recorder.offsetHeight}px`);
      row.current?.scrollIntoView();
    });
  }, [row, isTimed]);
}
