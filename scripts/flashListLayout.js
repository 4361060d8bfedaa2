export * from '@shopify/flash-list/dist/recyclerview/utils/measureLayout.web';

/** Where the rows begin. The list itself looks at the screen, on which an inverted one stands on its head. */
export function measureFirstChildLayout(child, parent) {
  let [x, y] = [0, 0];
  for (let view = child; view && view !== parent; view = view.offsetParent) {
    x += view.offsetLeft;
    y += view.offsetTop;
  }
  return { x, y, width: child.offsetWidth, height: child.offsetHeight };
}
