/*
 * Draws a finished text in a pill, with the text's tone and the tinted background both taken from
 * one `tone`. Sign and number are the caller's work.
 */
import { StyleSheet, View } from 'react-native';
import { getTint } from '@/ui/colors/ink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  /** Such as "+30%". */
  effect: string;
  /**
   * Also a key of the theme's `colors`, so a further tone needs a colour of that name.
   */
  tone: 'err' | 'ok';
};

/** What something adds to a post's reach, or takes away. */
export function EffectBadge({ effect, tone }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.badge, { backgroundColor: getTint(colors[tone]) }]}>
      <AppText variant="chip" tone={tone}>
        {effect}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { paddingHorizontal: Spacing.sm, paddingVertical: 2, borderRadius: Radius.full },
});
