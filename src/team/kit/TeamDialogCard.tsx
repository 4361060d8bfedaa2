import { Children, cloneElement, type ReactElement } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Radius, Spacing } from '@/ui/tokens';

type ActionProps = {
  title: string;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
  tone?: 'normal' | 'accent' | 'danger';
  /** Set by the card: beside another action, and with a line on the left. */
  row?: boolean;
  divider?: boolean;
};

type CardProps = {
  title: string;
  message: string;
  error?: string | null;
  /** Two stand side by side, more below each other. */
  children: ReactElement<ActionProps> | ReactElement<ActionProps>[];
};

/** The card of a dialog about a team. */
export function TeamDialogCard({ title, message, error, children }: CardProps) {
  const { colors } = useAppTheme();
  const actions = Children.toArray(children) as ReactElement<ActionProps>[];
  const isRow = actions.length === 2;
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]}>
      <View style={styles.texts}>
        <AppText variant="heading" accessibilityRole="header" style={styles.centred}>
          {title}
        </AppText>
        <ScrollView keyboardShouldPersistTaps="handled" style={styles.message}>
          <AppText tone="sub" style={[styles.lines, !message.includes('\n') && styles.centred]}>
            {message}
          </AppText>
        </ScrollView>
        {error && (
          <AppText tone="err" accessibilityLiveRegion="polite" style={styles.centred}>
            {error}
          </AppText>
        )}
      </View>
      <View style={isRow && styles.row}>
        {actions.map((action, index) =>
          cloneElement(action, { row: isRow, divider: isRow && index === 1 }),
        )}
      </View>
    </View>
  );
}

export function TeamDialogAction({
  title,
  onPress,
  disabled = false,
  loading = false,
  tone = 'normal',
  row = false,
  divider = false,
}: ActionProps) {
  const { colors, ink } = useAppTheme();
  const color = disabled
    ? ink.dim
    : { normal: ink.text, accent: ink.accent, danger: ink.err }[tone];
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      busy={loading}
      ownLook
      hitSlop={0}
      accessibilityLabel={title}
      style={({ pressed }) => [
        styles.action,
        { borderColor: colors.sep },
        row && styles.share,
        divider && styles.divider,
        pressed && styles.pressed,
      ]}
    >
      <AppText weight="medium" style={[styles.label, { color }]}>
        {title}
      </AppText>
      {loading && <ActivityIndicator size="small" color={color} />}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  card: {
    width: '100%',
    maxWidth: Layout.modalMaxWidth,
    borderRadius: Radius.lg,
    overflow: 'hidden',
  },
  texts: { padding: Spacing.xl, gap: Spacing.md },
  message: { flexGrow: 0, maxHeight: Layout.modalMaxWidth },
  lines: { lineHeight: 20 },
  centred: { textAlign: 'center' },
  row: { flexDirection: 'row' },
  action: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  share: { flex: 1 },
  divider: { borderLeftWidth: StyleSheet.hairlineWidth },
  label: { flexShrink: 1, textAlign: 'center' },
  pressed: { opacity: 0.7 },
});
