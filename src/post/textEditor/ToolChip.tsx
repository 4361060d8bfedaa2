import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/** Tools are neutral; only "clear" and "revert" have a colour. */
const variants = {
  script: { fill: undefined, tone: 'text' },
  ai: { fill: 'g3', tone: 'text' },
  hint: { fill: undefined, tone: 'sub' },
  custom: { fill: 'g3', tone: 'text' },
  revert: { fill: undefined, tone: 'accent' },
  clear: { fill: undefined, tone: 'err' },
} as const;

type Props = {
  label: string;
  variant: keyof typeof variants;
  onPress: () => void;
  icon?: LucideIcon;
  iconSize?: number;
  showLabel?: boolean;
  disabled?: boolean;
};

/** A small button in the toolbar under a text. Without its label it shows only the icon. */
export function ToolChip({
  label,
  variant,
  onPress,
  icon,
  iconSize,
  showLabel = true,
  disabled = false,
}: Props) {
  const { colors } = useAppTheme();
  const { fill, tone } = variants[variant];
  const name = useNameOnCard(label);
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      accessibilityLabel={name}
      style={[
        styles.chip,
        !showLabel && styles.compact,
        { borderColor: colors.g3, backgroundColor: fill && colors[fill] },
      ]}
    >
      {icon && <AppIcon icon={icon} size={iconSize ?? (showLabel ? 13 : 18)} tone={tone} />}
      {showLabel && (
        <AppText variant="note" weight="semibold" tone={tone}>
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
