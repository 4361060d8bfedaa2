/*
 * Draws one entry as two press areas side by side: the text, which can open the entry, and a cross
 * that removes it. It holds no state and asks no question; confirming a removal is left to the
 * caller.
 */
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  label: string;
  /** The entry has settings of its own. */
  marked: boolean;
  /**
   * Without it the text can't be pressed, and is announced as plain text instead of a button.
   */
  onPress?: () => void;
  onRemove: () => void;
};

/** An entry of a `WordChipsEditor`, to be opened or removed. */
export function WordChip({ label, marked, onPress, onRemove }: Props) {
  const { colors, ink } = useAppTheme();
  // The press areas are enlarged on their outer sides only. The text gets no extra space on the
  // right and the cross none on the left, so a tap near their border can't land on the wrong one.
  return (
    <View style={[styles.chip, { backgroundColor: colors.g2 }]}>
      <AppPress
        onPress={onPress}
        disabled={!onPress}
        ownLook={!onPress}
        accessibilityRole={onPress ? 'button' : 'text'}
        accessibilityLabel={onPress ? `Настроить ${label}` : label}
        hitSlop={{ top: Spacing.sm, bottom: Spacing.sm, left: Spacing.sm }}
        style={styles.word}
      >
        {marked && <View style={[styles.dot, { backgroundColor: ink.accent }]} />}
        <AppText variant="chip" numberOfLines={1} style={styles.label}>
          {label}
        </AppText>
      </AppPress>
      <AppPress
        onPress={onRemove}
        accessibilityLabel={`Удалить ${label}`}
        hitSlop={{ top: Spacing.sm, bottom: Spacing.sm, right: Spacing.sm }}
        style={styles.remove}
      >
        <AppIcon icon={X} size={14} tone="sub" />
      </AppPress>
    </View>
  );
}

/**
 * React Native doesn't shrink items by default. `flexShrink` on both the text area and its label
 * lets a long entry be cut to one line, so that the cross stays within the chip's full width.
 */
const styles = StyleSheet.create({
  chip: { flexDirection: 'row', maxWidth: '100%', borderRadius: Radius.xl },
  word: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    flexShrink: 1,
    gap: Spacing.xs + 2,
    paddingLeft: Spacing.md,
    paddingVertical: Spacing.xs + 2,
  },
  dot: { width: 6, height: 6, borderRadius: 3 },
  label: { flexShrink: 1 },
  remove: { alignItems: 'center' },
});
