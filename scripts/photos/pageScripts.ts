// These functions run inside the photographed page, so they can use nothing from outside their own body.

/** Enlarges all texts, like the font size in a phone's settings. */
export function enlargeLetters(times: number) {
  if (times === 1) return;
  // The app derives its `useFontScale` from the root font size.
  new MutationObserver(() => {
    document.documentElement?.style.setProperty('font-size', `${16 * times}px`);
  }).observe(document, { childList: true });
  const insert = CSSStyleSheet.prototype.insertRule;
  CSSStyleSheet.prototype.insertRule = function (rule, index) {
    const larger = rule.replace(
      /((?:font-size|line-height)\s*:\s*)([\d.]+)px/g,
      (_all, property, size) => `${property}${size * times}px`,
    );
    return insert.call(this, larger, index);
  };
}

/** The same for text fields, whose placeholder gets its size from an inline style. */
export function enlargePlaceholders(times: number) {
  for (const field of document.querySelectorAll('input')) {
    const size = Number.parseFloat(field.style.fontSize);
    if (size) field.style.fontSize = `${size * times}px`;
  }
}

/**
 * Finds texts with a low contrast, cut texts, broken words, texts outside the screen or under the system's bars, and
 * texts in a font that isn't the app's. In a sheet the contrast may be wrong, because its background isn't a parent of
 * its texts.
 */
export function findVisualFaults(bars: { top: number; bottom: number }): string[] {
  const rgba = (text: string) => {
    const [red = 0, green = 0, blue = 0, alpha = 1] = (text.match(/[\d.]+/g) ?? []).map(Number);
    return { red, green, blue, alpha };
  };
  type Color = ReturnType<typeof rgba>;
  const over = (top: Color, below: Color): Color => {
    const mix = (one: number, other: number) => one * top.alpha + other * (1 - top.alpha);
    return {
      red: mix(top.red, below.red),
      green: mix(top.green, below.green),
      blue: mix(top.blue, below.blue),
      alpha: 1,
    };
  };
  const luminance = ({ red, green, blue }: Color) => {
    const [r = 0, g = 0, b = 0] = [red, green, blue].map((value) => {
      const part = value / 255;
      return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
    });
    return 0.2126 * r + 0.7152 * g + 0.0722 * b;
  };
  const behind = (element: Element | null): Color => {
    if (!element) return rgba('rgb(255,255,255)');
    const fill = rgba(getComputedStyle(element).backgroundColor);
    return fill.alpha === 1 ? fill : over(fill, behind(element.parentElement));
  };
  const contrast = (element: Element) => {
    const ground = behind(element);
    const ink = over(rgba(getComputedStyle(element).color), ground);
    const [dark = 0, light = 0] = [luminance(ink), luminance(ground)].sort((a, b) => a - b);
    return (light + 0.05) / (dark + 0.05);
  };
  const isOff = (element: Element) => element.closest('[aria-disabled=true],[aria-hidden=true]');
  const scrolls = (element: Element | null, way: 'overflowX' | 'overflowY'): boolean =>
    element !== null &&
    (/auto|scroll/.test(getComputedStyle(element)[way]) || scrolls(element.parentElement, way));

  // A word that is only cut by an ellipsis has its parts on one line.
  const breaksWord = (node: Node) =>
    [...(node.textContent ?? '').matchAll(/\p{L}+/gu)].some(({ index, 0: word }) => {
      const range = document.createRange();
      range.setStart(node, index);
      range.setEnd(node, index + word.length);
      const [first, second] = range.getClientRects();
      return first && second && second.top > first.top + first.height / 2;
    });

  const faults: string[] = [];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const element = texts.currentNode.parentElement;
    const text = texts.currentNode.textContent?.trim().slice(0, 40);
    if (!element || !text || !element.checkVisibility({ opacityProperty: true })) continue;
    const box = element.getBoundingClientRect();
    const middle = document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2);
    if (!middle || !(element.contains(middle) || middle.contains(element))) continue;
    const style = getComputedStyle(element);
    const tell = (what: string) => faults.push(`"${text}" ${what}`);
    if (!isOff(element) && contrast(element) < 4.45) {
      tell(`contrast ${contrast(element).toFixed(1)}`);
    }
    if (!/PlusJakarta|monospace/.test(style.fontFamily) && /\p{L}/u.test(text))
      tell('foreign face');
    if (element.scrollWidth > element.clientWidth + 1 && style.textOverflow === 'ellipsis') {
      tell('cut');
    }
    if (breaksWord(texts.currentNode)) tell('breaks within a word');
    if (box.right > innerWidth + 1 && !scrolls(element, 'overflowX')) tell('past the edge');
    const isBelow = box.bottom > innerHeight - bars.bottom && !scrolls(element, 'overflowY');
    if (element.contains(middle) && (box.top < bars.top || isBelow)) {
      tell('under a bar of the phone');
    }
  }
  const pen = document.createElement('canvas').getContext('2d');
  for (const field of document.querySelectorAll('input')) {
    if (field.value || !field.checkVisibility() || !pen) continue;
    const style = getComputedStyle(field);
    pen.font = `${style.fontSize} ${style.fontFamily}`;
    if (pen.measureText(field.placeholder).width > field.clientWidth + 1) {
      faults.push(`"${field.placeholder}" hint cut`);
    }
  }
  return faults;
}
