import { StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { label: string; active: boolean; onPress: () => void; disabled?: boolean };

export function AppChip({ label, active, onPress, disabled = false }: Props) {
  const { colors, ink } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      accessibilityLabel={label}
      aria-selected={active}
      style={[
        styles.chip,
        active
          ? { backgroundColor: colors.accent, borderColor: ink.edge }
          : { backgroundColor: colors.g2, borderColor: colors.g2 },
      ]}
    >
      <AppText variant="chip" tone={active ? 'onAccent' : 'text'}>
        {label}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  chip: {
    paddingHorizontal: Spacing.lg - 1,
    paddingVertical: Spacing.sm - 1,
    borderWidth: 1,
    borderRadius: Radius.xl,
  },
});
