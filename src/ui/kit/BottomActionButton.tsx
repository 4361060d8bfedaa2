/*
 * Draws a bordered button with an icon and a label, made to share a row with others. `tone`
 * colours icon, spinner and label alike, while border and background stay neutral and only the
 * background reacts to a press. Loading swaps the icon for a spinner and blocks presses, so that
 * one action can't be started twice while the parent keeps `loading` set.
 */
import type { LucideIcon } from 'lucide-react-native';
import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

type Props = {
  icon: LucideIcon;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
  /**
   * Allows a second line and centres both. In either case the text first shrinks, down to 0.75 of
   * its size, before it is cut.
   */
  multiline?: boolean;
  tone?: 'default' | 'danger';
};

export function BottomActionButton({
  icon: Icon,
  label,
  onPress,
  disabled = false,
  loading = false,
  multiline = false,
  tone = 'default',
}: Props) {
  const { colors } = useAppTheme();
  const color = tone === 'danger' ? colors.err : colors.text;
  // `loading` blocks presses just as `disabled` does, but only `disabled` dims the button, so the
  // spinner keeps its full colour.
  return (
    <Pressable
      onPress={onPress}
      disabled={disabled || loading}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled || loading}
      aria-busy={loading}
      style={({ pressed }) => [
        styles.button,
        { borderColor: colors.border, backgroundColor: pressed ? colors.g3 : colors.g2 },
        disabled && styles.disabled,
      ]}
    >
      {loading ? (
        <ActivityIndicator size="small" color={color} />
      ) : (
        <Icon size={IconSize.sm} strokeWidth={IconStroke} color={color} />
      )}
      <Text
        numberOfLines={multiline ? 2 : 1}
        adjustsFontSizeToFit
        minimumFontScale={0.75}
        style={[styles.label, multiline && styles.centred, { color }]}
      >
        {label}
      </Text>
    </Pressable>
  );
}

/**
 * `flex: 1` with `minWidth: 0` gives buttons in one row equal widths, whatever the length of their
 * labels.
 */
const styles = StyleSheet.create({
  button: {
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.sm,
    borderRadius: Radius.lg,
    borderWidth: 1,
    overflow: 'hidden',
  },
  disabled: { opacity: 0.4 },
  label: { flexShrink: 1, fontFamily: FontFamily.medium, fontSize: FontSize.body },
  centred: { textAlign: 'center' },
});
