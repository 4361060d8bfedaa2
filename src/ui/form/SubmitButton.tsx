import { StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  /** Replaces `title` while the request is running: "Вход...". */
  busyTitle: string;
  onPress: () => void;
  isBusy: boolean;
  disabled?: boolean;
};

/** A button that submits a form, and says in words what it is doing. */
export function SubmitButton({ title, busyTitle, onPress, isBusy, disabled = false }: Props) {
  const { fills } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      haptic="medium"
      disabled={disabled}
      busy={isBusy}
      ownLook
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: fills.accent },
        isBusy ? styles.busy : disabled ? styles.disabled : pressed && styles.pressed,
      ]}
    >
      <AppText variant="heading" tone="onAccent" style={styles.title}>
        {isBusy ? busyTitle : title}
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
  busy: { opacity: 0.6 },
  disabled: { opacity: 0.4 },
  title: { textAlign: 'center' },
});
