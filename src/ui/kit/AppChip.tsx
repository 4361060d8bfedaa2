import type { LucideIcon } from 'lucide-react-native';
import { use } from 'react';
import { StyleSheet } from 'react-native';
import { tintLabel } from '@/ui/colors/networkColors';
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
  /** Replaces the accent colour, such as the colour of a network. */
  color?: string;
};

export function AppChip({
  label,
  active,
  role = 'radio',
  onPress,
  disabled = false,
  icon,
  maxWidth,
  color,
}: Props) {
  const { colors, ink, fills } = useAppTheme();
  const tint = color && tintLabel(color, colors.bg);
  const [fill, edge, text] = active
    ? [color ?? fills.accent, color ?? fills.edge, ink.onAccent]
    : tint
      ? [tint.fill, tint.edge, tint.text]
      : [colors.g2, colors.g2, ink.text];
  const choice = use(ChoiceLabel);
  const name = useNameOnCard(choice ? `${label}, ${choice}` : label);
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      accessibilityRole={role}
      accessibilityLabel={name}
      aria-checked={role === 'button' ? undefined : active}
      style={[styles.chip, { maxWidth, backgroundColor: fill, borderColor: edge }]}
    >
      {icon && <AppIcon icon={icon} size={14} tone={active ? 'onAccent' : 'sub'} />}
      <AppText
        variant="chip"
        numberOfLines={maxWidth ? 1 : undefined}
        style={[styles.label, { color: text }]}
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
