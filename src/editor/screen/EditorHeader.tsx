import { StyleSheet, View } from 'react-native';
import { StatusBadge } from '@/post/card/StatusBadge';
import { BackButton } from '@/ui/kit/BackButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { Spacing } from '@/ui/tokens';
import type { PostEditor } from './usePostEditor';

type Props = { editor: PostEditor; onBack: () => void };

export function EditorHeader({ editor: { item, isSent }, onBack }: Props) {
  const { top } = useScreenInsets();
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
      <BackButton onPress={onBack} />
      <View style={styles.status}>
        <StatusBadge status={item.status} label={isSent ? item.sent_to.join(', ') : undefined} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: Spacing.md,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
  },
  status: { flexShrink: 1 },
});
