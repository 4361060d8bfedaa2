import { Fragment } from 'react';
import { Linking, Text, View } from 'react-native';
import { CopyInline } from '@/help/markdown/CopyInline';
import { useMarkdownLook } from '@/help/markdown/markdownLook';
import type { MarkdownNode } from '@/help/markdown/parseMarkdown';
import { splitByOccurrences } from '@/text/splitByOccurrences';

/** For use inside a `Text`, from which the runs inherit their style. */
export function MarkdownInline({ nodes }: { nodes: MarkdownNode[] }) {
  return nodes.map((node) => <Run key={node.id} node={node} />);
}

function Run({ node }: { node: MarkdownNode }) {
  const { styles } = useMarkdownLook();
  const { href } = node;

  switch (node.type) {
    case 'text':
      return <PlainRun node={node} />;
    case 'code_inline':
      return <CopyInline text={node.text} style={styles.codeInline} />;
    case 'strong':
    case 'em':
    case 's':
      return (
        <Text style={styles[node.type]}>
          <MarkdownInline nodes={node.children} />
        </Text>
      );
    case 'link':
      return (
        <Text
          onPress={() => href && Linking.openURL(href).catch(() => {})}
          accessibilityRole="link"
          style={styles.link}
        >
          <MarkdownInline nodes={node.children} />
        </Text>
      );
    default:
      return node.text;
  }
}

function PlainRun({ node }: { node: MarkdownNode }) {
  const { styles, term, highlightBg, firstMatch, targetRef } = useMarkdownLook();
  const parts = splitByOccurrences(node.text, term);
  const target = node === firstMatch ? parts.findIndex((part) => part.found) : -1;
  return parts.map((part, index) => (
    <Fragment key={part.start}>
      {/* Nested text can't be measured, but an empty view before it can. */}
      {index === target && <View ref={targetRef} collapsable={false} style={styles.target} />}
      {part.found ? <Text style={{ backgroundColor: highlightBg }}>{part.text}</Text> : part.text}
    </Fragment>
  ));
}
