import { ActivityIndicator, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { settingsStyles } from './settingsStyles';

type Props = {
  /** For screen readers, such as "Обновить команды". */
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
      haptic="none"
      disabled={disabled}
      busy={loading}
      ownLook
      accessibilityLabel={label}
      style={({ pressed }) => [
        settingsStyles.pasteBtn,
        settingsStyles.cardHeaderAction,
        { backgroundColor: pressed ? colors.g3 : colors.g2 },
      ]}
    >
      <AppText
        tone={disabled ? 'dim' : 'accent'}
        style={[
          settingsStyles.pasteBtnText,
          settingsStyles.cardActionLabel,
          loading && settingsStyles.cardActionLabelBusy,
        ]}
      >
        Обновить
      </AppText>
      {loading && (
        <View style={settingsStyles.cardActionSpinner}>
          <ActivityIndicator size="small" color={ink.accent} />
        </View>
      )}
    </AppPress>
  );
}
