import { hasCommunityToken } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { showConfirm } from '@/ui/showConfirm';

/**
 * Returns a function that asks for a community's key if a feature needs one that is missing. True means
 * that it had to ask, and the caller must stop there.
 */
export function useCommunityKeyPrompt() {
  const { data: settings } = useSettings({ snapshot: true });
  const { closeOverlay, goToTab } = useNavigationActions();
  return (groupId: string, feature: string): boolean => {
    if (!settings || hasCommunityToken(settings, groupId)) return false;
    void showConfirm({
      title: 'Нужен ключ сообщества',
      message: `${feature} работает только с ключом сообщества. Публиковать посты можно и без него.`,
      yes: 'Добавить ключ',
      no: 'Не сейчас',
    }).then((isAgreed) => {
      if (!isAgreed) return;
      closeOverlay();
      fireSettingsTab('settings', { focus: 'community_token', group_id: groupId });
      goToTab('settings');
    });
    return true;
  };
}
