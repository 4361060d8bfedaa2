import { StyleSheet, Text, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

/** Something the user should know about the post. */
export function PostNote({ text, color }: { text: string; color?: string }) {
  const { colors } = useAppTheme();
  const accent = color ?? colors.sub;
  return (
    <View style={[styles.note, { backgroundColor: colors.g1, borderColor: accent }]}>
      <Text selectable style={[styles.text, { color: accent }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  note: {
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm,
    borderRadius: Radius.md,
    borderLeftWidth: 3,
  },
  text: { fontSize: FontSize.body, lineHeight: 20 },
});
