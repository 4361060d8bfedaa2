import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';

import type { Palette } from '@/ui/palettes';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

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
    <AppPress
      onPress={onPress}
      disabled={disabled}
      hitSlop={{ top: 4, bottom: 4 }}
      accessibilityLabel={label}
      style={[
        styles.chip,
        !showLabel && styles.compact,
        { backgroundColor: fill, borderColor: line },
      ]}
    >
      {Icon && <Icon size={iconSize ?? (showLabel ? 12 : 16)} color={ink} />}
      {showLabel && (
        <AppText variant="note" weight="semibold" style={{ color: ink }}>
          {label}
        </AppText>
      )}
    </AppPress>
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
});
