/*
 * Lays out a labelled checkbox row with an optional help beacon and extra content after it. The
 * mark and the label form one pressable, which carries the checkbox role and reports presses
 * through `onToggle`; the beacon and `right` stand outside it, so pressing them doesn't toggle the
 * row. The parent holds the state.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckMark } from '@/ui/kit/CheckMark';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

type Props = {
  checked: boolean;
  onToggle: () => void;
  label: string;
  showSeparator?: boolean;
  topic?: HelpTopic;
  /**
   * Blocks the toggle and dims the whole row, but `right` isn't told: a control passed there must
   * be disabled by the caller.
   */
  disabled?: boolean;
  right?: ReactNode;
};

export function CheckRow({
  checked,
  onToggle,
  label,
  showSeparator = true,
  topic,
  disabled = false,
  right,
}: Props) {
  const { colors } = useAppTheme();
  const separator = {
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.sep,
  };
  // The minimum width grows with the font: 30 + 60 × 1 = 90 at normal size, 30 + 60 × 1.5 = 120 at
  // a scale of 1.5. The mark gets no `onToggle`, so the pressable around it remains the only
  // checkbox.
  return (
    <View style={[styles.row, showSeparator && separator, disabled && styles.disabled]}>
      <AppPress
        onPress={onToggle}
        haptic="none"
        disabled={disabled}
        ownLook
        accessibilityRole="checkbox"
        accessibilityLabel={label}
        aria-checked={checked}
        // Below this width the content on the right wraps onto a line of its own.
        style={[styles.pressable, { minWidth: 30 + 60 * useFontScale() }]}
      >
        <CheckMark checked={checked} />
        <AppText tone="sub" style={styles.label}>
          {label}
        </AppText>
      </AppPress>
      {topic && <HelpBeacon topic={topic} style={styles.beacon} />}
      {right}
    </View>
  );
}

/**
 * The beacon's negative margin takes back part of the row's gap: `Spacing.sm` + (`Spacing.xs` −
 * `Spacing.sm`) leaves `Spacing.xs` between label and beacon.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 48,
  },
  disabled: { opacity: 0.5 },
  pressable: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 48,
    paddingVertical: Spacing.sm,
  },
  label: { flex: 1 },
  beacon: { marginLeft: Spacing.xs - Spacing.sm },
});
