import type { LucideIcon } from 'lucide-react-native';
import { Pressable, StyleSheet, Text } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import type { Palette } from '@/ui/palettes';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

const looks = {
  script: ({ accent }: Palette) => ({ fill: undefined, line: accent, ink: accent }),
  ai: ({ accent, onAccent }: Palette) => ({ fill: accent, line: accent, ink: onAccent }),
  hint: ({ sub }: Palette) => ({ fill: undefined, line: sub, ink: sub }),
  custom: ({ g3, sub }: Palette) => ({ fill: g3, line: g3, ink: sub }),
  clear: ({ err, onAccent }: Palette) => ({ fill: err, line: err, ink: onAccent }),
};

type Props = {
  label: string;
  look: keyof typeof looks;
  onPress: () => void;
  icon?: LucideIcon;
  iconSize?: number;
  showLabel?: boolean;
  disabled?: boolean;
};

/** One of the many small buttons under a text; without its label it is only an icon. */
export function ToolChip({
  label,
  look,
  onPress,
  icon: Icon,
  iconSize,
  showLabel = true,
  disabled = false,
}: Props) {
  const { colors } = useAppTheme();
  const { fill, line, ink } = looks[look](colors);
  return (
    <Pressable
      onPress={() => {
        hapticLight();
        onPress();
      }}
      disabled={disabled}
      hitSlop={{ top: 4, bottom: 4 }}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      style={({ pressed }) => [
        styles.chip,
        !showLabel && styles.compact,
        { backgroundColor: fill, borderColor: line },
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {Icon && <Icon size={iconSize ?? (showLabel ? 12 : 16)} color={ink} />}
      {showLabel && <Text style={[styles.label, { color: ink }]}>{label}</Text>}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.xs,
    minHeight: 32,
    paddingHorizontal: Spacing.sm,
    borderRadius: Radius.xl,
    borderWidth: 1,
  },
  compact: { minWidth: 40 },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.35 },
  label: { fontSize: FontSize.sm, fontWeight: '600' },
});
