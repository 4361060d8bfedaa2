import type { LucideIcon } from 'lucide-react-native';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  icon: LucideIcon;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
  /** Breaks the label before "и", where the icon stays beside it; a text that wraps by itself takes the whole width. */
  multiline?: boolean;
  /** For three buttons in a row, where the labels need the icons' room. */
  narrow?: boolean;
  tone?: 'default' | 'danger';
};

export function BottomActionButton({
  icon,
  label,
  onPress,
  disabled = false,
  loading = false,
  multiline = false,
  narrow = false,
  tone = 'default',
}: Props) {
  const { colors, ink } = useAppTheme();
  // With large fonts the label needs the icon's room.
  const hasIcon = useFontScale() < 1.25 && !narrow;
  const shade = tone === 'danger' ? 'err' : 'text';
  return (
    <AppPress
      onPress={onPress}
      haptic="none"
      disabled={disabled}
      busy={loading}
      ownLook
      accessibilityLabel={label}
      style={({ pressed }) => [
        styles.button,
        narrow && styles.narrow,
        { borderColor: colors.border, backgroundColor: pressed ? colors.g3 : colors.g2 },
        disabled && styles.disabled,
      ]}
    >
      {loading ? (
        <ActivityIndicator size="small" color={ink[shade]} />
      ) : (
        hasIcon && <AppIcon icon={icon} tone={shade} />
      )}
      <AppText
        weight="medium"
        tone={shade}
        numberOfLines={multiline ? 2 : 1}
        adjustsFontSizeToFit
        minimumFontScale={0.75}
        style={[styles.label, multiline && styles.centred]}
      >
        {multiline ? label.replace(' и ', '\nи ') : label}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  button: {
    // On phones `flex: 1` would leave `narrow` without effect.
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 0,
    // All buttons of a row are equally high, also when one label takes two lines.
    alignSelf: 'stretch',
    minWidth: 0,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.sm,
    paddingVertical: Spacing.xs,
    borderRadius: Radius.lg,
    borderWidth: 1,
    overflow: 'hidden',
  },
  narrow: { flexBasis: 'auto' },
  disabled: { opacity: 0.4 },
  label: { flexShrink: 1 },
  centred: { textAlign: 'center' },
});
