/** A double tap on what opens another page ends there: its second half must not start a recording on the new page. */
export function keepDoubleTapsToOnePage(): void {
  let tappedPage = '';
  const hold = (event: MouseEvent) => {
    if (event.detail < 2) {
      tappedPage = window.location.pathname;
    } else if (window.location.pathname !== tappedPage) {
      event.preventDefault();
      event.stopPropagation();
    }
  };
  document.addEventListener('click', hold, true);
}
