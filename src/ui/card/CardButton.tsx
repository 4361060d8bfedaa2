import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Variant = 'plain' | 'main' | 'accent' | 'danger' | 'done' | 'pill' | 'setPill';

type Props = {
  label: string;
  onPress: () => void;
  /**
   * `main` for the card's first action, `danger` only for a loss, `accent` only for the main action of a whole screen,
   * `done` for one that was pressed; a pill holds a value, `setPill` one that is set.
   */
  variant?: Variant;
  disabled?: boolean;
  /** Shows a spinner while its request runs. */
  busy?: boolean;
  /** Replaces the label, which is still read out by screen readers. */
  children?: ReactNode;
  /** Aligns the text with that edge of the card. */
  edge?: 'left' | 'right';
};

const TONES: Record<Variant, Tone> = {
  plain: 'sub',
  main: 'text',
  accent: 'accent',
  danger: 'err',
  done: 'ok',
  pill: 'sub',
  setPill: 'text',
};

/** On the smallest phones a planned post's buttons fit into one line only if they stand closer. */
const useIsNarrow = () => useWindowDimensions().width < 340;

/** A small button at the foot of a card. */
export function CardButton({ label, variant = 'plain', busy, children, edge, ...press }: Props) {
  const { colors, ink } = useAppTheme();
  const name = useNameOnCard(label);
  const isNarrow = useIsNarrow();
  const isPill = variant === 'pill' || variant === 'setPill';
  return (
    <AppPress
      {...press}
      busy={busy}
      // "Добавлено" tells what was done: dimmed, nobody could read it.
      ownLook={variant === 'done' && press.disabled}
      accessibilityLabel={name}
      style={[
        styles.button,
        isPill && [styles.pill, { backgroundColor: colors.g2 }, isNarrow && styles.narrowPill],
        edge && styles[edge],
      ]}
    >
      {children ?? (
        <AppText variant="chip" tone={TONES[variant]} style={busy && styles.hidden}>
          {label}
        </AppText>
      )}
      {busy && (
        <ActivityIndicator
          size="small"
          color={ink[TONES[variant]]}
          style={StyleSheet.absoluteFill}
        />
      )}
    </AppPress>
  );
}

/** The foot of a card, with its buttons, which wrap if needed. */
export function CardActions({ children }: { children: ReactNode }) {
  const { colors } = useAppTheme();
  return <View style={[styles.bar, { borderTopColor: colors.sep }]}>{children}</View>;
}

/** Buttons that wrap together; the last group is aligned to the right. */
export function CardActionGroup({ children, isLast }: { children: ReactNode; isLast?: boolean }) {
  const isNarrow = useIsNarrow();
  return (
    <View style={[styles.group, isNarrow && styles.narrowGroup, isLast && styles.last]}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    marginTop: Spacing.md,
    paddingVertical: Spacing.xs + 2,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  group: {
    flexShrink: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.xs + 2,
    rowGap: Spacing.xs + 2,
  },
  narrowGroup: { columnGap: 3 },
  last: { marginLeft: 'auto', justifyContent: 'flex-end' },
  button: {
    minHeight: 40,
    paddingHorizontal: Spacing.xs + 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pill: { minHeight: 32, paddingHorizontal: Spacing.sm + 2, borderRadius: Radius.md },
  narrowPill: { paddingHorizontal: Spacing.xs + 2 },
  left: { marginLeft: -(Spacing.xs + 2) },
  right: { marginRight: -(Spacing.xs + 2) },
  // Keeps the button's width while the spinner is shown.
  hidden: { opacity: 0 },
});
