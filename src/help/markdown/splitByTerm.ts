type TextPart = { at: number; text: string; isMatch: boolean };

/** Cuts a text at every occurrence of a term of at least two characters, whatever the letter case. */
export function splitByTerm(text: string, term: string | undefined): TextPart[] {
  const needle = (term ?? '').toLowerCase();
  const haystack = text.toLowerCase();
  const parts: TextPart[] = [];
  let from = 0;
  if (needle.length >= 2) {
    for (let at = haystack.indexOf(needle); at >= 0; at = haystack.indexOf(needle, from)) {
      if (at > from) parts.push({ at: from, text: text.slice(from, at), isMatch: false });
      from = at + needle.length;
      parts.push({ at, text: text.slice(at, from), isMatch: true });
    }
  }
  if (from < text.length) parts.push({ at: from, text: text.slice(from), isMatch: false });
  return parts;
}
