import { ActivityIndicator, Pressable, Text, View } from 'react-native';
import { settingsStyles } from '@/ui/settings/settingsStyles';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  /** Only read aloud, for example "Обновить команды". */
  label: string;
  onPress: () => void;
  loading?: boolean;
  disabled?: boolean;
};

/** The "Обновить" button in a card's header. */
export function CardRefreshAction({ label, onPress, loading = false, disabled = false }: Props) {
  const { colors } = useAppTheme();
  const isOff = disabled || loading;
  return (
    <Pressable
      onPress={onPress}
      disabled={isOff}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={loading}
      style={({ pressed }) => [
        settingsStyles.pasteBtn,
        settingsStyles.cardHeaderAction,
        { backgroundColor: pressed ? colors.g3 : colors.g2 },
      ]}
    >
      <Text
        style={[
          settingsStyles.pasteBtnText,
          settingsStyles.cardActionLabel,
          { color: disabled ? colors.dim : colors.accent },
          loading && settingsStyles.cardActionLabelBusy,
        ]}
      >
        Обновить
      </Text>
      {loading && (
        <View style={settingsStyles.cardActionSpinner}>
          <ActivityIndicator size="small" color={colors.accent} />
        </View>
      )}
    </Pressable>
  );
}
