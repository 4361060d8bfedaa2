import { type ComponentRef, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { MarkdownView } from '@/help/markdown/MarkdownView';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { Spacing } from '@/ui/tokens';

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

const styles = StyleSheet.create({ content: { paddingHorizontal: Spacing.lg } });
