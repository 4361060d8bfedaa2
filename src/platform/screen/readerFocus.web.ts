/** In a browser screen readers follow the focus, which a press has moved already. */
export const notePress = () => {};

export function getReaderPlace(view?: HTMLElement) {
  const place = [];
  for (let at = document.activeElement; at; at = at.parentElement) {
    place.push(at as HTMLElement);
    if (at === view) return place;
  }
  return view ? [view] : place;
}

export function returnReader(place: readonly HTMLElement[]) {
  const focused = document.activeElement;
  // Something else may have taken the focus meanwhile.
  const isLost = focused === document.body || focused?.closest('[aria-hidden=true]');
  const left = place.find(
    (view) =>
      view.isConnected &&
      !view.closest('[aria-hidden=true]') &&
      (view === place[0] || view.textContent),
  );
  if (!isLost || !left) return;
  left.focus({ preventScroll: true });
  if (document.activeElement !== left) moveReaderInto(left);
}

export function moveReaderInto(view: HTMLElement) {
  if (view.contains(document.activeElement)) return;
  view.tabIndex = -1;
  view.style.outline = 'none';
  view.focus({ preventScroll: true });
}
