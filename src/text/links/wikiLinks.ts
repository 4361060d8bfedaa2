export type WikiLink = { start: number; end: number; ref: string; caption: string };

/** Finds VK's wiki links, [reference|caption]. Not a regular expression, which would be slow on "[[[[". */
export function findWikiLinks(text: string): WikiLink[] {
  const links: WikiLink[] = [];
  let start = text.indexOf('[');
  while (start >= 0) {
    const refEnd = indexOfBarOrBracket(text, start + 1);
    if (refEnd < 0) break;
    let next = refEnd + 1;
    if (text[refEnd] === '|' && refEnd > start + 1) {
      const close = text.indexOf(']', refEnd + 1);
      if (close < 0) break;
      next = close + 1;
      if (close > refEnd + 1) {
        const ref = text.slice(start + 1, refEnd);
        links.push({ start, end: next, ref, caption: text.slice(refEnd + 1, close) });
      }
    }
    start = text.indexOf('[', next);
  }
  return links;
}

function indexOfBarOrBracket(text: string, from: number): number {
  for (let at = from; at < text.length; at++) {
    if (text[at] === '|' || text[at] === ']') return at;
  }
  return -1;
}

/** Applies `change` to the text between the wiki links. */
export function mapOutsideWikiLinks(text: string, change: (run: string) => string): string {
  let result = '';
  let done = 0;
  for (const { start, end } of findWikiLinks(text)) {
    result += change(text.slice(done, start)) + text.slice(start, end);
    done = end;
  }
  return result + change(text.slice(done));
}
