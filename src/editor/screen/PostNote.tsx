import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** Something the user should know about the post. */
export function PostNote({ text, color }: { text: string; color?: string }) {
  const { colors } = useAppTheme();
  const accent = color ?? colors.sub;
  return (
    <View style={[styles.note, { backgroundColor: colors.g1, borderColor: accent }]}>
      <AppText selectable style={[styles.text, { color: accent }]}>
        {text}
      </AppText>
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
  text: { lineHeight: 20 },
});
