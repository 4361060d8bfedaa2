import { View } from 'react-native';
import { CopyBlock } from '@/help/markdown/CopyBlock';
import { headingText, isAnchorHeading } from '@/help/markdown/headings';
import { MarkdownInline } from '@/help/markdown/MarkdownInline';
import { useMarkdownLook } from '@/help/markdown/markdownLook';
import type { MarkdownNode } from '@/help/markdown/parseMarkdown';
import { AppText } from '@/ui/kit/AppText';

type Props = { node: MarkdownNode };

export function MarkdownBlock({ node }: Props) {
  const { styles } = useMarkdownLook();

  switch (node.type) {
    case 'heading':
      return <Heading node={node} />;
    case 'paragraph':
      return (
        <AppText style={[styles.body, !node.isTight && styles.paragraph]}>
          <MarkdownInline nodes={node.children} />
        </AppText>
      );
    case 'bullet_list':
    case 'ordered_list':
      return <List node={node} />;
    case 'blockquote':
      return (
        <View style={styles.quote}>
          <Blocks nodes={node.children} />
        </View>
      );
    case 'fence':
    case 'code_block':
      return <CopyBlock text={fenceCopyText(node.text)} />;
    case 'hr':
      return <View style={styles.rule} />;
    case 'table':
      return <Table node={node} />;
    default:
      return <Blocks nodes={node.children} />;
  }
}

function Blocks({ nodes }: { nodes: MarkdownNode[] }) {
  return nodes.map((node) => <MarkdownBlock key={node.id} node={node} />);
}

function Heading({ node }: Props) {
  const { styles, anchor, targetRef } = useMarkdownLook();
  const level = Number(node.tag.slice(1));
  const size = level === 1 ? 'h1' : level === 2 ? 'h2' : 'h3';
  const isTarget = (level === 2 || level === 3) && isAnchorHeading(headingText(node), anchor);
  return (
    <View
      ref={isTarget ? targetRef : undefined}
      collapsable={!isTarget}
      style={[styles[size], isTarget && styles.anchor]}
    >
      <AppText accessibilityRole="header" aria-level={level} style={styles[`${size}Text`]}>
        <MarkdownInline nodes={node.children} />
      </AppText>
    </View>
  );
}

function List({ node }: Props) {
  const { styles } = useMarkdownLook();
  return (
    <View style={styles.list}>
      {node.children.map((item, index) => (
        <View key={item.id} style={styles.item}>
          <AppText style={[styles.body, styles.marker]}>
            {node.type === 'ordered_list' ? `${(node.start ?? 1) + index}.` : '•'}
          </AppText>
          <View style={styles.fill}>
            <Blocks nodes={item.children} />
          </View>
        </View>
      ))}
    </View>
  );
}

function Table({ node }: Props) {
  const { styles } = useMarkdownLook();
  const rows = node.children.flatMap((section) => section.children);
  return (
    <View style={styles.table}>
      {rows.map((row, index) => (
        <View key={row.id} style={index === 0 ? [styles.row, styles.tableHead] : styles.tableRow}>
          {row.children.map((cell) => (
            <View key={cell.id} style={styles.cell}>
              <AppText style={[styles.body, cell.tag === 'th' && styles.headCellText]}>
                <MarkdownInline nodes={cell.children} />
              </AppText>
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

/** A block's source ends with a line break that nobody wants to paste. */
function fenceCopyText(text: string): string {
  return text.replace(/\n$/, '');
}
