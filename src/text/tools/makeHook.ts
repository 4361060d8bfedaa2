import { sentenceBreaks } from './sentenceBreaks';

/** VK shows about so many characters of a post before "Показать полностью". */
export const HOOK_LIMIT = 250;

/** Splits a long first paragraph after the last sentence that fits into the limit. */
export function makeHook(text: string, limit = HOOK_LIMIT): string {
  const body = text.trimStart();
  const [first = '', ...others] = body.split(/\n{2,}/);
  if (first.length <= limit) return text;
  let head = '';
  let cut = 0;
  for (const position of sentenceBreaks(first)) {
    const candidate = first.slice(0, position).trimEnd();
    if (candidate.length > limit) break;
    head = candidate;
    cut = position;
  }
  if (!cut) return text;
  const indent = text.slice(0, text.length - body.length);
  return indent + [head, first.slice(cut).trim(), ...others].join('\n\n');
}
