/** In a browser screen readers follow the focus, which a press has moved already. */
export const notePress = () => {};

export const getReaderPlace = () => document.activeElement as HTMLElement;

export function returnReader(place: HTMLElement) {
  const focused = document.activeElement;
  // Something else may have taken the focus meanwhile.
  const isLost = focused === document.body || focused?.closest('[aria-hidden=true]');
  if (isLost) place.focus({ preventScroll: true });
}

export function moveReaderInto(view: HTMLElement) {
  if (view.contains(document.activeElement)) return;
  view.tabIndex = -1;
  view.style.outline = 'none';
  view.focus({ preventScroll: true });
}
