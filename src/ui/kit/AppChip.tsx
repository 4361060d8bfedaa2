import { StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { label: string; active: boolean; onPress: () => void; disabled?: boolean };

export function AppChip({ label, active, onPress, disabled = false }: Props) {
  const { colors } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      accessibilityLabel={label}
      aria-selected={active}
      style={[styles.chip, { backgroundColor: active ? colors.accent : colors.g2 }]}
    >
      <AppText variant="chip" tone={active ? 'onAccent' : 'text'}>
        {label}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  chip: { borderRadius: Radius.xl, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
});
