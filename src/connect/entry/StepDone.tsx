import { StyleSheet, View } from 'react-native';
import { useSettings } from '@/core/settings/settings';
import { setupStatus } from '@/core/vkSetup/setupStatus';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

/** The wizard's last page, which sums up what is connected. */
export function StepDone({ onStart }: { onStart: () => void }) {
  const { colors } = useAppTheme();
  const { top, bottom } = useScreenInsets();
  const { personalKey, groups, groupsWithKey } = setupStatus(useSettings().data);
  const login = personalKey ? 'есть' : 'нет';
  return (
    <View
      style={[
        styles.page,
        { backgroundColor: colors.bg, paddingTop: top, paddingBottom: bottom + Spacing.lg },
      ]}
    >
      <View style={styles.middle}>
        <AppText aria-hidden style={styles.sign}>
          🎉
        </AppText>
        <AppText variant="title" accessibilityRole="header">
          Всё готово!
        </AppText>
        <AppText centred>
          Настройка завершена. Вы можете изменить любые параметры позже в Настройках.
        </AppText>
        <AppText variant="note" tone="sub" centred>
          {`Вход ВКонтакте: ${login} · Сообществ: ${groups} · Ключ сообщества: ${groupsWithKey} из ${groups}`}
        </AppText>
      </View>
      <AppButton title="Начать работу" onPress={onStart} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: Spacing.lg },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: Spacing.md },
  sign: { fontSize: 64 },
});
