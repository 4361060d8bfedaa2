import { type ComponentRef, useEffect, useEffectEvent, useRef } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import { HELP_TABS, type HelpPageKey } from '@/ui/help/helpTabs';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { active: HelpPageKey; onPress: (key: HelpPageKey) => void };

/** A chip for each help page. The row scrolls so that the open page's chip is in the middle. */
export function HelpChips({ active, onPress }: Props) {
  const { colors, fills } = useAppTheme();
  const { width: windowWidth } = useWindowDimensions();
  const row = useRef<ComponentRef<typeof ScrollView>>(null);
  const chipLayouts = useRef<Partial<Record<HelpPageKey, { x: number; width: number }>>>({});

  const centre = (key: HelpPageKey) => {
    const layout = chipLayouts.current[key];
    if (!layout) return;
    row.current?.scrollTo({
      x: Math.max(0, layout.x - (windowWidth - layout.width) / 2),
      animated: true,
    });
  };
  const centreActive = useEffectEvent(centre);
  useEffect(() => centreActive(active), [active]);

  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {HELP_TABS.map(({ key, label }) => {
        const isActive = key === active;
        return (
          <AppPress
            key={key}
            onPress={() => onPress(key)}
            onLayout={({ nativeEvent }) => {
              chipLayouts.current[key] = nativeEvent.layout;
              if (isActive) centre(key);
            }}
            accessibilityRole="tab"
            aria-selected={isActive}
            style={[styles.chip, { backgroundColor: isActive ? fills.accent : colors.g2 }]}
          >
            <AppText variant="chip" tone={isActive ? 'onAccent' : 'text'}>
              {label}
            </AppText>
          </AppPress>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0, flexShrink: 0, marginBottom: Spacing.sm },
  chips: { gap: Spacing.sm, paddingHorizontal: Spacing.lg },
  chip: {
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.sm,
    borderRadius: Radius.xl,
  },
});
