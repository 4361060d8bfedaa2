import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { CheckBox } from '@/ui/kit/CheckBox';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

type Props = {
  checked: boolean;
  onToggle: () => void;
  label: string;
  showSeparator?: boolean;
  topic?: HelpTopic;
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
  return (
    <View style={[styles.row, showSeparator && separator, disabled && styles.disabled]}>
      <Pressable
        onPress={onToggle}
        disabled={disabled}
        accessibilityRole="checkbox"
        accessibilityLabel={label}
        aria-checked={checked}
        aria-disabled={disabled}
        style={styles.pressable}
      >
        <CheckBox checked={checked} outline={colors.g3} />
        <Text style={[styles.label, { color: colors.sub }]}>{label}</Text>
      </Pressable>
      {topic && <HelpBeacon topic={topic} hitSlop={6} style={styles.beacon} />}
      {right}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 44,
  },
  disabled: { opacity: 0.5 },
  pressable: {
    flex: 1,
    // Below this width the things on the right move to a line of their own.
    minWidth: 140,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 44,
    paddingVertical: Spacing.sm,
  },
  label: { flex: 1, fontSize: FontSize.body },
  beacon: { marginLeft: Spacing.xs - Spacing.sm },
});
