/*
 * Draws a row of tabs that scrolls sideways, with the active one underlined. The caller owns the
 * choice: a tap only reports the key through `onChange`, and the look changes when a new
 * `activeKey` comes back. Once the active tab has its layout, it scrolls the bar through the ref
 * far enough to be seen.
 */
import { type ComponentRef, useRef } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CountPill } from '@/ui/kit/CountPill';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

/**
 * The type parameter lets `onChange` hand back the caller's own union of keys instead of a plain
 * string.
 */
type Props<Key extends string> = {
  /**
   * Keys must be unique, because they identify both the React element and the active tab.
   */
  tabs: readonly { key: Key; label: string; badge?: number }[];
  activeKey: Key;
  onChange: (key: Key) => void;
};

/** How much of the next tab is seen, which tells that the bar can be scrolled. */
const NEXT_TAB_PEEK = 40;

export function SecondaryTabBar<Key extends string>({ tabs, activeKey, onChange }: Props<Key>) {
  const { colors, ink } = useAppTheme();
  // The window's width stands for the visible width of the bar, so the scroll distance below is
  // right only where the bar spans the window.
  const { width } = useWindowDimensions();
  const bar = useRef<ComponentRef<typeof ScrollView>>(null);
  return (
    <View style={[styles.bar, { backgroundColor: colors.bg, borderBottomColor: colors.sep }]}>
      <ScrollView
        ref={bar}
        keyboardShouldPersistTaps="handled"
        horizontal
        showsHorizontalScrollIndicator={false}
        accessibilityRole="tablist"
        contentContainerStyle={styles.tabs}
      >
        {tabs.map(({ key, label, badge }) => {
          const active = key === activeKey;
          return (
            <AppPress
              key={key}
              onPress={() => onChange(key)}
              haptic="none"
              accessibilityRole="tab"
              aria-selected={active}
              // On a narrow phone the active tab can lie outside. No further than needed, so that the first tab, which
              // would be cut, usually stays whole.
              onLayout={({ nativeEvent: { layout } }) => {
                // In a window of 360, a tab at x 300 that is 100 wide gives 300 + 100 + 40 - 360 =
                // 80 to scroll. One at x 16 that is 90 wide gives -214, which becomes 0 below.
                const hidden = layout.x + layout.width + NEXT_TAB_PEEK - width;
                if (active) bar.current?.scrollTo({ x: Math.max(0, hidden), animated: false });
              }}
              style={styles.tab}
            >
              <AppText weight={active ? 'semibold' : 'regular'} tone={active ? 'accent' : 'sub'}>
                {label}
              </AppText>
              <CountPill count={badge} />
              {active && <View style={[styles.underline, { backgroundColor: ink.accent }]} />}
            </AppPress>
          );
        })}
      </ScrollView>
    </View>
  );
}

/**
 * The underline's `left` and `right` equal the tab's horizontal padding, so that it is as wide as
 * the content. Change them together.
 */
const styles = StyleSheet.create({
  bar: { borderBottomWidth: 1 },
  tabs: { gap: Spacing.xs, paddingHorizontal: Spacing.lg },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    paddingVertical: Spacing.md,
  },
  underline: { position: 'absolute', left: 14, right: 14, bottom: 0, height: 2, borderRadius: 1 },
});
