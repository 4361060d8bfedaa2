import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = {
  label: string;
  onPress: () => void;
  /** A quiet word, the accent colour, or a filled pill. */
  look?: 'plain' | 'accent' | 'danger' | 'pill' | 'accentPill';
  disabled?: boolean;
  /** In place of the label, which then only names the button. */
  children?: ReactNode;
  /** Where an icon alone lines up with the card's edge. */
  edge?: 'left' | 'right';
};

/** A small button at the foot of a card. */
export function CardButton({
  label,
  onPress,
  look = 'plain',
  disabled = false,
  children,
  edge,
}: Props) {
  const { colors } = useAppTheme();
  const isPill = look === 'pill' || look === 'accentPill';
  const isAccent = look === 'accent' || look === 'accentPill';
  const color = look === 'danger' ? colors.err : isAccent ? colors.accent : colors.sub;
  return (
    <Pressable
      onPress={() => {
        hapticLight();
        onPress();
      }}
      disabled={disabled}
      hitSlop={{ top: 6, bottom: 6, ...(edge && { [edge]: Spacing.md }) }}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      style={({ pressed }) => [
        styles.button,
        isPill && { backgroundColor: isAccent ? `${colors.accent}14` : colors.g2 },
        isPill && styles.pill,
        edge && styles[edge],
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {children || (
        <Text numberOfLines={1} style={[styles.label, { color }]}>
          {label}
        </Text>
      )}
    </Pressable>
  );
}

/** The foot of a card: a hairline, then its buttons. */
export function CardActions({ children }: { children: ReactNode }) {
  const { colors } = useAppTheme();
  return <View style={[styles.bar, { borderTopColor: colors.sep }]}>{children}</View>;
}

export const CardSpacer = () => <View style={styles.spacer} />;

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs + 2,
    marginTop: Spacing.md,
    paddingVertical: Spacing.xs + 2,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  spacer: { flex: 1 },
  button: {
    minHeight: 36,
    minWidth: 32,
    paddingHorizontal: Spacing.xs + 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pill: { minHeight: 32, paddingHorizontal: Spacing.sm + 2, borderRadius: Radius.md },
  left: { marginLeft: -7 },
  right: { marginRight: -7 },
  pressed: { opacity: 0.6 },
  disabled: { opacity: 0.4 },
  label: { fontSize: FontSize.md, fontWeight: '600' },
});
