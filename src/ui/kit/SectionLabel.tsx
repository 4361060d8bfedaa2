import { StyleSheet, Text, View } from 'react-native';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

export function SectionLabel({ children, topic }: { children: string; topic?: HelpTopic }) {
  const { colors } = useAppTheme();
  return (
    <View style={styles.line}>
      <Text
        accessibilityRole="header"
        accessibilityLabel={children}
        aria-level={2}
        style={[styles.caption, { color: colors.sub }]}
      >
        {children.toUpperCase()}
      </Text>
      {topic && <HelpBeacon topic={topic} />}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    marginTop: Spacing.xl,
    marginBottom: Spacing.sm,
    marginHorizontal: Spacing.lg,
  },
  caption: { flex: 1, fontSize: FontSize.sm, fontWeight: '600', letterSpacing: 0.5 },
});
