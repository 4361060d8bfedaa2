import { Linking, StyleSheet, View } from 'react-native';
import { buildCommunitySettingsUrl } from '@/connect/key/buildCommunitySettingsUrl';
import { COMMUNITY_BROWSER_HINT, COMMUNITY_SETTINGS_PATH } from '@/connect/key/communityKeyTexts';
import { quoteName } from '@/core/community/communityNames';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { showAlert } from '@/platform/dialogs/alert';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { homeStyles } from '../homeStyles';

/** Explains what a community key is for, and leads to where it is created and entered. */
export function CommunityKeyHint({ groupId, name }: { groupId: string; name: string }) {
  const { goToTab } = useNavigationActions();
  const letters = useFontScale();
  // Side by side where both words fit, else one under the other.
  const half = [styles.half, { flexBasis: 136 * letters }];

  function enter() {
    fireSettingsTab('settings', { focus: 'community_token', group_id: groupId });
    goToTab('settings');
  }

  return (
    <View style={styles.block}>
      <AppText style={homeStyles.text}>
        Публиковать можно и без ключа. Он нужен для сообщений, «онлайн», комментариев и бота.
      </AppText>
      <AppText tone="sub" style={homeStyles.text}>
        Ключ можно получить ТОЛЬКО на сайте ВК в версии для ПК. В сообществе справа: Управление →
        Настройки → Дополнительно → Работа с API.
      </AppText>
      <View style={styles.buttons}>
        <View style={half}>
          <AppButton
            title="Получить ключ"
            accessibilityHint={`Открыть настройки сообщества ${quoteName(name)} во ВКонтакте`}
            onPress={() => void openKeys(groupId)}
          />
        </View>
        <View style={half}>
          <AppButton
            title="Вставить ключ"
            variant="secondary"
            accessibilityHint={`Открыть поле ключа сообщества ${quoteName(name)} в настройках Razude`}
            onPress={enter}
          />
        </View>
      </View>
    </View>
  );
}

/** Opens the community's settings at VK, or explains the way there. */
async function openKeys(groupId: string) {
  const url = buildCommunitySettingsUrl(groupId);
  try {
    if (!url) throw new Error('The id names no community');
    await Linking.openURL(url);
  } catch {
    showAlert(
      'Откройте сообщество в ВК',
      `${COMMUNITY_SETTINGS_PATH}.\n\n${COMMUNITY_BROWSER_HINT}`,
    );
  }
}

const styles = StyleSheet.create({
  block: { gap: Spacing.md, padding: Spacing.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  half: { flexGrow: 1, flexShrink: 1 },
});
