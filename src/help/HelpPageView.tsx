import { type ComponentRef, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { splitByOccurrences } from '@/text/splitByOccurrences';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { MarkdownBlock } from './markdown/MarkdownBlock';
import { MarkdownLookContext, type ViewRef } from './markdown/markdownLook';
import { highlightColor, markdownStyles } from './markdown/markdownStyles';
import { type MarkdownNode, parseMarkdown } from './markdown/parseMarkdown';

const STABLE_MS = 150;
/** The distance between the top of the page and the target that it has scrolled to. */
const TARGET_OFFSET = 80;

type Props = { source: string; anchor?: string; term?: string };

/**
 * One help page. With an anchor or a search term it scrolls there once, as soon as its height no longer
 * changes.
 */
export function HelpPageView({ source, anchor, term }: Props) {
  const insets = useScreenInsets();
  const scroll = useRef<ComponentRef<typeof ScrollView>>(null);
  const content = useRef<ComponentRef<typeof View>>(null);
  const target = useRef<ComponentRef<typeof View>>(null);
  const hasScrolled = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const scrollToTarget = () => {
    if (!content.current || !target.current) return;
    hasScrolled.current = true;
    target.current.measureLayout(content.current, (_x, y) =>
      scroll.current?.scrollTo({ y: Math.max(0, y - TARGET_OFFSET), animated: true }),
    );
  };
  const onContentSizeChange = () => {
    clearTimeout(timer.current);
    if (!hasScrolled.current) timer.current = setTimeout(scrollToTarget, STABLE_MS);
  };

  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      ref={scroll}
      showsVerticalScrollIndicator={false}
      onContentSizeChange={onContentSizeChange}
    >
      <View
        ref={content}
        collapsable={false}
        style={[styles.content, { paddingBottom: Spacing.xxxl + insets.bottom }]}
      >
        <MarkdownView source={source} anchor={anchor} term={term} targetRef={target} />
      </View>
    </ScrollView>
  );
}

type MarkdownViewProps = {
  source: string;
  /** The text of a heading to highlight and to scroll to. */
  anchor?: string;
  /** A search term to highlight everywhere but in code. */
  term?: string;
  targetRef: ViewRef;
};

function MarkdownView({ source, anchor, term, targetRef }: MarkdownViewProps) {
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

const styles = StyleSheet.create({ content: { paddingHorizontal: Spacing.lg } });
