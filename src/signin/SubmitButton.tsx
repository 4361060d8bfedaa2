/*
 * Draws a form's main button in the accent colour. The caller decides when it is disabled or busy
 * and how far it fades; busy is handed to AppPress and changes no style here.
 */
import { StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  onPress: () => void;
  disabled: boolean;
  disabledOpacity: number;
  busy: boolean;
};

export function SubmitButton({ title, onPress, disabled, disabledOpacity, busy }: Props) {
  const { colors } = useAppTheme();

  // Disabled wins over pressed: with a disabledOpacity of 0.5 the button stays at 0.5 under a
  // finger, while an enabled one goes to 0.8.
  return (
    <AppPress
      onPress={onPress}
      haptic="medium"
      disabled={disabled}
      busy={busy}
      ownLook
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colors.accent },
        disabled ? { opacity: disabledOpacity } : pressed && styles.pressed,
      ]}
    >
      <AppText variant="heading" tone="onAccent" style={styles.title}>
        {title}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 52,
    paddingVertical: Spacing.md,
    paddingHorizontal: Spacing.lg,
    borderRadius: Radius.lg,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.8 },
  title: { textAlign: 'center' },
});
