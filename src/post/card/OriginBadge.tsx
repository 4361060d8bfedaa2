import { StyleSheet } from 'react-native';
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
    <AppText
      // Told by itself, because the label of a card's header hides the texts in it.
      accessible
      variant="tiny"
      tone={tone}
      style={[styles.badge, { borderColor: ink[tone] }]}
    >
      {originClearedAt ? 'Из ВК' : 'Оригинал ещё не удалён из ВК'}
    </AppText>
  );
}

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    maxWidth: 132,
    textAlign: 'center',
    borderWidth: 1,
    borderRadius: Radius.sm,
    paddingHorizontal: 6,
    paddingVertical: 2,
  },
});
