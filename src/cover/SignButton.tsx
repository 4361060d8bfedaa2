import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';

type Props = {
  sign: LucideIcon | string;
  /** For screen readers. */
  label: string;
  onPress: () => void;
  /** For one of several choices. */
  isChosen?: boolean;
};

/** A small square button with a sign, for arrows and grids. */
export function SignButton({ sign, label, onPress, isChosen }: Props) {
  const { colors, fills } = useAppTheme();
  const name = useNameOnCard(label);
  const tone = isChosen ? 'onAccent' : 'text';
  return (
    <AppPress
      onPress={onPress}
      // The neighbours are too near for a larger target.
      hitSlop={2}
      accessibilityLabel={name}
      aria-selected={isChosen}
      style={[styles.button, { backgroundColor: isChosen ? fills.accent : colors.g2 }]}
    >
      {typeof sign === 'string' ? (
        <AppText variant="action" tone={tone}>
          {sign}
        </AppText>
      ) : (
        <AppIcon icon={sign} tone={tone} />
      )}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, alignItems: 'center', borderRadius: Radius.md },
});
