import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { CountPill } from '@/ui/kit/CountPill';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Spacing } from '@/ui/tokens';

type Props<Key extends string> = {
  tabs: readonly { key: Key; label: string; badge?: number }[];
  activeKey: Key;
  onChange: (key: Key) => void;
};

export function SecondaryTabBar<Key extends string>({ tabs, activeKey, onChange }: Props<Key>) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.bar, { backgroundColor: colors.bg, borderBottomColor: colors.sep }]}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        accessibilityRole="tablist"
        contentContainerStyle={styles.tabs}
      >
        {tabs.map(({ key, label, badge }) => {
          const active = key === activeKey;
          const face = active
            ? { color: colors.accent, fontFamily: FontFamily.semibold }
            : { color: colors.sub, fontFamily: FontFamily.regular };
          return (
            <Pressable
              key={key}
              onPress={() => onChange(key)}
              accessibilityRole="tab"
              aria-selected={active}
              style={styles.tab}
            >
              <Text style={[styles.label, face]}>{label}</Text>
              <CountPill count={badge} />
              {active && <View style={[styles.underline, { backgroundColor: colors.accent }]} />}
            </Pressable>
          );
        })}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { borderBottomWidth: 1, paddingHorizontal: Spacing.lg },
  tabs: { gap: Spacing.xs },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    paddingVertical: Spacing.md,
  },
  label: { fontSize: FontSize.body },
  underline: { position: 'absolute', left: 14, right: 14, bottom: 0, height: 2, borderRadius: 1 },
});
