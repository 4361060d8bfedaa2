import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { AppButton } from '@/ui/kit/AppButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';

/** Until the post that the draft belongs to has been read, nothing can be saved. */
export function LoadingProblem({ composer }: { composer: Composer }) {
  const { colors } = useAppTheme();
  const problem = useStore(composer.store, (state) => state.loadingError);
  if (!problem) return null;
  return (
    <View style={styles.block}>
      <Text accessibilityRole="alert" style={[styles.text, { color: colors.err }]}>
        {problem}
      </Text>
      <AppButton title="Повторить загрузку" variant="secondary" onPress={composer.reload} />
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.sm },
  text: { fontSize: FontSize.body, lineHeight: 20 },
});
