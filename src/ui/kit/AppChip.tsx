import type { LucideIcon } from 'lucide-react-native';
import { use } from 'react';
import { StyleSheet } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { ChoiceLabel } from '@/ui/kit/ChoiceLabel';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  label: string;
  active: boolean;
  /** For screen readers: one of several, on or off by itself, or neither. */
  role?: 'radio' | 'checkbox' | 'button';
  onPress: () => void;
  disabled?: boolean;
  icon?: LucideIcon;
  maxWidth?: number;
};

export function AppChip({
  label,
  active,
  role = 'radio',
  onPress,
  disabled = false,
  icon,
  maxWidth,
}: Props) {
  const { colors, fills } = useAppTheme();
  const choice = use(ChoiceLabel);
  const name = useNameOnCard(choice ? `${label}, ${choice}` : label);
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      accessibilityRole={role}
      accessibilityLabel={name}
      aria-checked={role === 'button' ? undefined : active}
      style={[
        styles.chip,
        { maxWidth },
        active
          ? { backgroundColor: fills.accent, borderColor: fills.edge }
          : { backgroundColor: colors.g2, borderColor: colors.g2 },
      ]}
    >
      {icon && <AppIcon icon={icon} size={14} tone={active ? 'onAccent' : 'sub'} />}
      <AppText
        variant="chip"
        tone={active ? 'onAccent' : 'text'}
        numberOfLines={maxWidth ? 1 : undefined}
        style={styles.label}
      >
        {label}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs + 2,
    paddingHorizontal: Spacing.lg - 1,
    paddingVertical: Spacing.sm - 1,
    borderWidth: 1,
    borderRadius: Radius.xl,
  },
  label: { flexShrink: 1 },
});
