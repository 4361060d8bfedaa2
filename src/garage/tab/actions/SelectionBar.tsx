/** Lies over the bottom of the list while posts are selected. */
export function SelectionBar() {
  return null;
}
