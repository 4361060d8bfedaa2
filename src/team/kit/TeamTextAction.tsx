import { ActivityIndicator, StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
  destructive?: boolean;
  accessibilityLabel?: string;
  /** Inside a row that has its own margins. */
  inline?: boolean;
};

/** A button that looks like a word. */
export function TeamTextAction({
  title,
  onPress,
  disabled = false,
  loading = false,
  destructive = false,
  accessibilityLabel = title,
  inline = false,
}: Props) {
  const { ink } = useAppTheme();
  const tone = disabled || loading ? 'dim' : destructive ? 'err' : 'accent';
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      busy={loading}
      ownLook
      accessibilityLabel={accessibilityLabel}
      style={({ pressed }) => [styles.press, !inline && styles.aside, pressed && styles.pressed]}
    >
      <AppText weight="medium" tone={tone}>
        {title}
      </AppText>
      {loading && <ActivityIndicator size="small" color={ink.dim} />}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  press: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: Spacing.sm,
  },
  aside: { marginHorizontal: Spacing.lg },
  pressed: { opacity: 0.7 },
});
