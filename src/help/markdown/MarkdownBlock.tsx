import Check from 'lucide-react-native/icons/check';
import Copy from 'lucide-react-native/icons/copy';
import { StyleSheet, View } from 'react-native';
import { headingText, isAnchorHeading } from '@/help/markdown/headings';
import { MarkdownInline } from '@/help/markdown/MarkdownInline';
import { useMarkdownLook } from '@/help/markdown/markdownLook';
import type { MarkdownNode } from '@/help/markdown/parseMarkdown';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Radius, Spacing } from '@/ui/tokens';
import { useCopy } from './useCopy';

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

/** A block of code with a button that copies it whole. */
function CopyBlock({ text }: { text: string }) {
  const { colors } = useAppTheme();
  const { copied, copy } = useCopy(text);
  const tone = copied ? 'ok' : 'text';
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]}>
      <AppPress
        onPress={copy}
        haptic="none"
        accessibilityLabel="Скопировать пример"
        style={styles.button}
      >
        <AppIcon icon={copied ? Check : Copy} size={14} tone={tone} />
        <AppText variant="note" weight="medium" tone={tone}>
          {copied ? 'Скопировано' : 'Скопировать'}
        </AppText>
      </AppPress>
      <AppText selectable={false} style={styles.code}>
        {text}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    overflow: 'hidden',
    padding: Spacing.md,
    marginVertical: Spacing.sm,
    borderRadius: Radius.card,
  },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-end',
    gap: Spacing.xs,
    marginBottom: Spacing.xs,
  },
  code: { fontFamily: FontFamily.mono, fontSize: FontSize.sm, lineHeight: 18 },
});
