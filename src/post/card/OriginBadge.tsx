import { StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius } from '@/ui/tokens';

type Props = { originVkRef: string | null; originClearedAt: string | null };

/** Tells that an item was moved in from VK, and whether its post still stands there. */
export function OriginBadge({ originVkRef, originClearedAt }: Props) {
  const { colors } = useAppTheme();
  if (!originVkRef) return null;
  const color = originClearedAt ? colors.sub : colors.warn;
  return (
    <Text style={[styles.badge, { color, borderColor: color }]}>
      {originClearedAt ? 'Из ВК' : 'Оригинал ещё не удалён из ВК'}
    </Text>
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
    fontSize: FontSize.xs,
  },
});
