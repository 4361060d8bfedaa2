import { LinkifyIt } from 'linkify-it';
import tlds from 'tlds';
import { blankEmoji } from './blankEmoji';

type WebLink = { start: number; end: number; raw: string };

let finder: LinkifyIt | undefined;

function linkFinder(): LinkifyIt {
  if (!finder) {
    finder = new LinkifyIt({ fuzzyLink: true, fuzzyEmail: false, fuzzyIP: false })
      .tlds(tlds)
      .add('ftp:', null)
      .add('mailto:', null)
      .add('//', null);
  }
  return finder;
}

export function findWebLinks(text: string): WebLink[] {
  // A fast check, because most texts have dots only at the end of sentences.
  if (!/\.[^\s.]/.test(text)) return [];
  const found = linkFinder().match(blankEmoji(text)) ?? [];
  return found.map(({ index, raw: match }) => {
    // Linkify leaves a colon or "?!" behind a link in its URL.
    const raw = match.replace(/[.,:;!?]+$/, '');
    return { start: index, end: index + raw.length, raw };
  });
}
