import { View } from 'react-native';
import { MarkdownBlock } from '@/help/markdown/MarkdownBlock';
import { MarkdownLookContext, type ViewRef } from '@/help/markdown/markdownLook';
import { highlightColor, markdownStyles } from '@/help/markdown/markdownStyles';
import { type MarkdownNode, parseMarkdown } from '@/help/markdown/parseMarkdown';
import { splitByOccurrences } from '@/text/splitByOccurrences';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  source: string;
  /** The text of a heading to highlight and to scroll to. */
  anchor?: string;
  /** A search term to highlight everywhere but in code. */
  term?: string;
  targetRef: ViewRef;
};

export function MarkdownView({ source, anchor, term, targetRef }: Props) {
  const { colors, ink } = useAppTheme();
  const nodes = parseMarkdown(source);
  const look = {
    styles: markdownStyles(colors, ink),
    highlightBg: highlightColor(colors),
    anchor,
    term,
    firstMatch: findFirstMatch(nodes, term),
    targetRef,
  };
  return (
    <MarkdownLookContext value={look}>
      <View>
        {nodes.map((node) => (
          <MarkdownBlock key={node.id} node={node} />
        ))}
      </View>
    </MarkdownLookContext>
  );
}

function findFirstMatch(nodes: MarkdownNode[], term: string | undefined): MarkdownNode | undefined {
  for (const node of nodes) {
    const found =
      node.type === 'text' && splitByOccurrences(node.text, term).some((part) => part.found)
        ? node
        : findFirstMatch(node.children, term);
    if (found) return found;
  }
}
