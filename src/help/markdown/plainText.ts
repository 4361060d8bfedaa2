import { type MarkdownNode, parseMarkdown } from '@/help/markdown/parseMarkdown';

const known = new Map<string, string>();

/** What a page says, without its markup: one line for each paragraph, heading or cell. */
export function plainText(source: string): string {
  const text = known.get(source) ?? parseMarkdown(source).map(textOf).join('\n');
  known.set(source, text);
  return text;
}

const HOLD_WORDS = ['paragraph', 'heading', 'th', 'td', 'strong', 'em', 's', 'link'];

function textOf({ type, text, children }: MarkdownNode): string {
  return text + children.map(textOf).join(HOLD_WORDS.includes(type) ? '' : '\n');
}
