/** Runs inside a page: lists the words and the controls (by their label) that are to be seen, with their places. */
export function listWords() {
  const words = [];
  const add = (word, { x, y, width, height }, element, isControl) => {
    const middle = [x + width / 2, y + height / 2];
    // Nothing is there beyond the edge of the display.
    const top = document.elementFromPoint(...middle);
    if (!top || !(top.contains(element) || element.contains(top) || top.tagName === 'I')) return;
    const size = isControl ? [width, height] : [0, 0];
    words.push({ word, place: [x, middle[1]].map(Math.round), size: size.map(Math.round) });
  };
  const isSeen = (element) => element.checkVisibility({ opacityProperty: true });
  for (const element of document.querySelectorAll('[aria-label], img[alt]:not([alt=""])')) {
    const label = `[${element.ariaLabel ?? element.alt}]`;
    if (isSeen(element)) add(label, element.getBoundingClientRect(), element, true);
  }
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const node = texts.currentNode;
    const element = node.parentElement;
    // A browser has no text nodes for what is typed into a field; the smallest texts are for screen readers alone.
    const isOther = element.closest('style, svg, [data-typed]');
    if (isOther || !isSeen(element) || getComputedStyle(element).fontSize === '1px') continue;
    for (const { 0: word, index } of node.textContent.matchAll(/[\p{L}\p{N}]+/gu)) {
      const range = document.createRange();
      range.setStart(node, index);
      range.setEnd(node, index + word.length);
      const [first] = range.getClientRects();
      if (first) add(word, first, element, false);
    }
  }
  return words;
}

/** Whether a place or size differs by more points than that. Android rounds each line of text to whole pixels, and so each page moves a little. */
const differ = (one, other, tolerance) =>
  one.some((value, axis) => Math.abs(value - other[axis]) > tolerance);

/** Tells which words are missing on one side, have another size, or have moved against the word before them. */
export function compareWords(phone, web) {
  const told = [];
  const onlyHere = [];
  const left = [...web];
  let shift = [0, 0];
  for (const { word, place, size } of phone) {
    const getDistance = (other) =>
      Math.hypot(...place.map((value, axis) => value - shift[axis] - other.place[axis]));
    const [twin] = left
      .filter((other) => other.word === word)
      .sort((one, other) => getDistance(one) - getDistance(other));
    if (!twin) {
      onlyHere.push(word);
      continue;
    }
    left.splice(left.indexOf(twin), 1);
    const moved = place.map((value, axis) => value - twin.place[axis]);
    if (differ(moved, shift, 3))
      told.push(`${word} stands ${moved[0]} to the right, ${moved[1]} lower`);
    if (differ(size, twin.size, 4)) {
      told.push(`${word} is ${size.join(' x ')}, in the browser ${twin.size.join(' x ')}`);
    }
    shift = moved;
  }
  if (onlyHere.length > 0) told.push(`only on the phone: ${onlyHere.join(' ')}`);
  if (left.length > 0) told.push(`only in the browser: ${left.map(({ word }) => word).join(' ')}`);
  return told;
}
