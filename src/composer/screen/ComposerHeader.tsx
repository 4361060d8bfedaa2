import Settings2 from 'lucide-react-native/icons/settings-2';
import { StyleSheet, View } from 'react-native';
import { LastPostLabel } from '@/post/lastPost/LastPostLabel';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { IconButton } from '@/ui/kit/IconButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';
import { useTarget } from './useTarget';

type Props = { composer: Composer; onBack?: () => void; onConfigure: () => void };

export function ComposerHeader({ composer, onBack, onConfigure }: Props) {
  const { top } = useScreenInsets();
  const { target } = useTarget(composer);
  const { showLastPostIndicator } = useComposerEnv();
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
      {onBack && <BackButton onPress={onBack} />}
      <View style={styles.texts}>
        <AppText variant="title" accessibilityRole="header" style={styles.title}>
          Креатив
        </AppText>
        <LastPostLabel groupId={target?.group_id ?? null} enabled={showLastPostIndicator} />
      </View>
      <IconButton icon={Settings2} label="Настройки редактора" onPress={onConfigure} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.sm,
  },
  texts: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.md,
  },
  title: { flexGrow: 1 },
});
