import { type ComponentRef, useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { MarkdownView } from '@/help/markdown/MarkdownView';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { Spacing } from '@/ui/tokens';

const SETTLED_MS = 150;
/** How far below the top of the page its target comes to rest. */
const ABOVE_TARGET = 80;

type Props = { source: string; anchor?: string; term?: string };

/** One page; with an anchor or a term it scrolls there once, as soon as it has stopped growing. */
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
      scroll.current?.scrollTo({ y: Math.max(0, y - ABOVE_TARGET), animated: true }),
    );
  };
  const onContentSizeChange = () => {
    clearTimeout(timer.current);
    if (!hasScrolled.current) timer.current = setTimeout(scrollToTarget, SETTLED_MS);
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
