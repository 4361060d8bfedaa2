import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';

type Props = { originVkRef: string | null; originClearedAt: string | null };

/** Marks an item that was moved here from VK, and tells if the original is still there. */
export function OriginBadge({ originVkRef, originClearedAt }: Props) {
  const { ink } = useAppTheme();
  if (!originVkRef) return null;
  const tone = originClearedAt ? 'sub' : 'warn';
  return (
    <View
      // Told by itself, because the label of a card's header hides the texts in it.
      accessible
      style={[styles.badge, { borderColor: ink[tone] }]}
    >
      <AppText variant="tiny" tone={tone} style={styles.text}>
        {originClearedAt ? 'Из ВК' : 'Оригинал ещё не удалён из ВК'}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    maxWidth: 132,
    borderWidth: 1,
    borderRadius: Radius.sm,
    paddingHorizontal: 6,
    paddingVertical: 2,
  },
  text: { textAlign: 'center' },
});
