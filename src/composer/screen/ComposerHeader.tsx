import { StyleSheet, View } from 'react-native';
import { LastPostLabel } from '@/post/lastPost/LastPostLabel';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';
import { useTarget } from './useTarget';

type Props = { composer: Composer; onBack?: () => void };

export function ComposerHeader({ composer, onBack }: Props) {
  const { top } = useScreenInsets();
  const { target } = useTarget(composer);
  const { showLastPostIndicator } = useComposerEnv();
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
      {onBack && <BackButton onPress={onBack} />}
      <AppText variant="title" accessibilityRole="header" style={styles.title}>
        Креатив
      </AppText>
      <LastPostLabel groupId={target?.group_id ?? null} enabled={showLastPostIndicator} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.md,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
  },
  title: { flexGrow: 1 },
});
