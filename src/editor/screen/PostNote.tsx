import { StyleSheet, View } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** Something the user should know about the post. */
export function PostNote({ text, tone = 'sub' }: { text: string; tone?: Tone }) {
  const { colors, ink } = useAppTheme();
  return (
    <View style={[styles.note, { backgroundColor: colors.g1, borderColor: ink[tone] }]}>
      <AppText selectable tone={tone} style={styles.text}>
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
