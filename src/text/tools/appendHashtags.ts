import { HASHTAG } from '@/text/hashtag';

const TAGS_ONLY = new RegExp(`^(?:${HASHTAG})+$`, 'u');
const TAG = new RegExp(`(?<!\\S)${HASHTAG}`, 'gu');
/** What a tag can't hold. The community at its end stays. */
const NO_TAG = /(?<=[\p{L}\p{N}_])(@\w+(?:\.\w+)*)(?=[^\p{L}\p{N}_]*$)|[^\p{L}\p{N}_]/gu;

const tagKey = (tag: string) => tag.toLowerCase();

/** The hashtags in a community's settings, typed with or without "#" and with any separator. */
export function parseHashtags(setting: string | null | undefined): string[] {
  const tags = new Map<string, string>();
  for (const piece of (setting ?? '').split(/[\s,;]+/)) {
    const name = piece.replace(NO_TAG, '$1');
    const tag = `#${name}`;
    if (name && !tags.has(tagKey(tag))) tags.set(tagKey(tag), tag);
  }
  return [...tags.values()];
}

/** Adds the missing hashtags to the last line if it holds only hashtags, otherwise after an empty line. */
export function appendHashtags(text: string, setting: string | null | undefined): string {
  // A community's own tag is also the one without its name.
  const present = new Set(
    text.match(TAG)?.flatMap((tag) => [tagKey(tag), tagKey(tag.replace(/@.*/, ''))]),
  );
  const missing = parseHashtags(setting).filter((tag) => !present.has(tagKey(tag)));
  if (missing.length === 0) return text;
  const added = missing.join(' ');
  const body = text.trimEnd();
  if (!body) return added;
  const lastLineStart = body.lastIndexOf('\n') + 1;
  const lastLine = body.slice(lastLineStart).trim();
  const isTagLine = lastLine.split(/\s+/).every((word) => TAGS_ONLY.test(word));
  return isTagLine ? `${body.slice(0, lastLineStart)}${lastLine} ${added}` : `${body}\n\n${added}`;
}
