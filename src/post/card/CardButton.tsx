import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Look = 'plain' | 'accent' | 'danger' | 'pill' | 'setPill';

type Props = {
  label: string;
  onPress: () => void;
  /** The card's main action is `accent`; a pill holds a value, `setPill` one that is set. */
  look?: Look;
  disabled?: boolean;
  /** Its request is under way. */
  busy?: boolean;
  /** In place of the label, which then only names the button. */
  children?: ReactNode;
  /** Where it lines up with the card's edge. */
  edge?: 'left' | 'right';
};

const TONES: Record<Look, Tone> = {
  plain: 'sub',
  accent: 'accent',
  danger: 'err',
  pill: 'sub',
  setPill: 'text',
};

/** A small button at the foot of a card. */
export function CardButton({ label, look = 'plain', busy, children, edge, ...press }: Props) {
  const { colors, ink } = useAppTheme();
  const isPill = look === 'pill' || look === 'setPill';
  return (
    <AppPress
      {...press}
      busy={busy}
      accessibilityLabel={label}
      style={[
        styles.button,
        isPill && [styles.pill, { backgroundColor: colors.g2 }],
        edge && styles[edge],
      ]}
    >
      {children ?? (
        <AppText variant="chip" tone={TONES[look]} style={busy && styles.hidden}>
          {label}
        </AppText>
      )}
      {busy && (
        <ActivityIndicator size="small" color={ink[TONES[look]]} style={StyleSheet.absoluteFill} />
      )}
    </AppPress>
  );
}

/** The foot of a card: a hairline, then its buttons, in as many lines as they need. */
export function CardActions({ children }: { children: ReactNode }) {
  const { colors } = useAppTheme();
  return <View style={[styles.bar, { borderTopColor: colors.sep }]}>{children}</View>;
}

/** Buttons that stay together when the foot needs a second line; the last group ends at the right. */
export function CardActionGroup({ children, isLast }: { children: ReactNode; isLast?: boolean }) {
  return <View style={[styles.group, isLast && styles.last]}>{children}</View>;
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.sm,
    marginTop: Spacing.md,
    paddingVertical: Spacing.xs + 2,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  group: {
    flexShrink: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: Spacing.xs + 2,
  },
  last: { marginLeft: 'auto' },
  button: {
    minHeight: 40,
    paddingHorizontal: Spacing.xs + 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pill: { minHeight: 32, paddingHorizontal: Spacing.sm + 2, borderRadius: Radius.md },
  left: { marginLeft: -(Spacing.xs + 2) },
  right: { marginRight: -(Spacing.xs + 2) },
  // The label keeps its place, so that nothing moves while the request runs.
  hidden: { opacity: 0 },
});
