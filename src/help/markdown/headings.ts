import type { MarkdownNode } from '@/help/markdown/parseMarkdown';

export function headingText(node: MarkdownNode | undefined): string {
  if (!node) return '';
  return node.text || node.children.map(headingText).join('');
}

/** Makes headings comparable: writers differ in dashes, quotes, spaces and final punctuation. */
function normalizeHeading(text: string): string {
  const plain = text
    .replace(/[\u2013\u2014]|--/g, '-')
    .replace(/\u2026/g, '...')
    .replace(/\.{2,}/g, '...')
    .replace(/[\u00ab\u00bb"\u201c\u201d'\u2018\u2019]/g, '')
    .toLowerCase()
    .replace(/\s+/g, ' ')
    .trim();
  return plain.endsWith('...') ? plain : plain.replace(/[.:;]+$/, '').trim();
}

export function isAnchorHeading(heading: string, anchor: string | undefined): boolean {
  return Boolean(anchor) && normalizeHeading(heading) === normalizeHeading(anchor ?? '');
}
