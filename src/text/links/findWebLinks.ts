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

/**
 * Words without a space between them: "г.Москва", "вход свободный.Дети до 7 лет". There are top-level domains "москва"
 * and "дети".
 */
const MISSING_SPACE = /^(?:[гГ]\.(?:москва|МОСКВА)|[^/?#]+\.[А-ЯЁ][а-яё]+)$/;

export function findWebLinks(text: string): WebLink[] {
  // A fast check, because most texts have dots only at the end of sentences.
  if (!/\.[^\s.]/.test(text)) return [];
  const found = linkFinder().match(blankEmoji(text)) ?? [];
  return found.flatMap(({ index, schema, raw: match }) => {
    // Linkify leaves a colon or "?!" behind a link in its URL.
    const raw = match.replace(/[.,:;!?]+$/, '');
    if (!schema && MISSING_SPACE.test(raw)) return [];
    return { start: index, end: index + raw.length, raw };
  });
}
