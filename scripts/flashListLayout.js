export * from '@shopify/flash-list/dist/recyclerview/utils/measureLayout.web';

/**
 * Replaces FlashList's own measuring in the browser build. That uses positions on the screen, which are upside down in
 * an inverted list.
 */
export function measureFirstChildLayout(child, parent) {
  let [x, y] = [0, 0];
  for (let view = child; view && view !== parent; view = view.offsetParent) {
    x += view.offsetLeft;
    y += view.offsetTop;
  }
  return { x, y, width: child.offsetWidth, height: child.offsetHeight };
}
