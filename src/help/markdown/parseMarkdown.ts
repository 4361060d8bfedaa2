import MarkdownIt from 'markdown-it';

export type MarkdownNode = {
  /** Its index among its siblings. */
  id: number;
  /** The type of markdown-it's token without "_open": "heading", "paragraph", "text", "code_inline" … */
  type: string;
  /** "h1" to "h6" for headings, "th" or "td" for cells. */
  tag: string;
  text: string;
  href?: string;
  /** The number of the first item of a numbered list. */
  start?: number;
  /** A paragraph of a list without space between its items. */
  isTight?: boolean;
  children: MarkdownNode[];
};

const markdown = new MarkdownIt({ linkify: true });

type Token = ReturnType<typeof markdown.parse>[number];

export function parseMarkdown(source: string): MarkdownNode[] {
  return nest(markdown.parse(source, {}));
}

/** Turns markdown-it's flat list of opening and closing tokens into a tree. */
function nest(tokens: Token[]): MarkdownNode[] {
  const root: MarkdownNode[] = [];
  const open = [root];
  for (const token of tokens) {
    if (token.nesting < 0) {
      open.pop();
      continue;
    }
    const siblings = open.at(-1) ?? root;
    if (token.type === 'inline') {
      siblings.push(...nest(token.children ?? []));
      continue;
    }
    const node: MarkdownNode = {
      id: siblings.length,
      type: token.type.replace(/_open$/, ''),
      tag: token.tag,
      text: token.type.endsWith('break') ? (token.tag === 'br' ? '\n' : ' ') : token.content,
      href: token.attrGet('href')?.toString(),
      start: Number(token.attrGet('start') ?? 1),
      isTight: token.hidden,
      children: [],
    };
    siblings.push(node);
    if (token.nesting > 0) open.push(node.children);
  }
  return root;
}
