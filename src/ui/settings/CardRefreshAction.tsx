import { ActivityIndicator, StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  /** Only read aloud, for example "Обновить команды". */
  label: string;
  onPress: () => void;
  loading?: boolean;
  disabled?: boolean;
};

/** The "Обновить" button in a card's header. */
export function CardRefreshAction({ label, onPress, loading = false, disabled = false }: Props) {
  const { colors, ink } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      disabled={disabled}
      busy={loading}
      ownLook
      accessibilityLabel={label}
      style={({ pressed }) => [styles.button, { backgroundColor: pressed ? colors.g3 : colors.g2 }]}
    >
      <AppText
        variant="tiny"
        weight="semibold"
        tone={disabled ? 'dim' : 'accent'}
        style={loading && styles.hidden}
      >
        Обновить
      </AppText>
      {loading && (
        <ActivityIndicator size="small" color={ink.accent} style={StyleSheet.absoluteFill} />
      )}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  button: {
    minWidth: 44,
    minHeight: 44,
    paddingHorizontal: Spacing.sm + 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: Radius.sm,
  },
  // The word keeps its place, so that the button keeps its size.
  hidden: { opacity: 0 },
});
