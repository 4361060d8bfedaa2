/*
 * Draws a pressable arrow and word in the accent tone and hands the press to its parent, which
 * decides where "back" leads. It holds no state and does no navigation itself.
 */
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { StyleSheet } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/** "Назад" in a screen's header. */
export function BackButton({ onPress }: { onPress: () => void }) {
  return (
    <AppPress onPress={onPress} accessibilityLabel="Назад" style={styles.button}>
      <AppIcon icon={ChevronLeft} size="md" tone="accent" />
      <AppText variant="row" weight="medium" tone="accent">
        Назад
      </AppText>
    </AppPress>
  );
}

/**
 * The negative margin moves the button left by `Spacing.sm`, into the padding of whatever contains
 * it.
 */
const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    marginLeft: -Spacing.sm,
  },
});
