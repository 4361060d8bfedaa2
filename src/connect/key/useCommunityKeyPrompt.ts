import { hasCommunityToken } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions, useTabNavigation } from '@/navigation/TabNavigationContext';
import { showConfirm } from '@/ui/showConfirm';
import { goOnAfterKey } from './useReturnAfterKey';

/**
 * Returns a function that asks for a community's key if a feature needs one that is missing. True means
 * that it had to ask, and the caller must stop there. Once the key is saved, the user returns to where he was, and
 * `goOn` is called.
 */
export function useCommunityKeyPrompt() {
  const { data: settings } = useSettings({ snapshot: true });
  const { closeOverlay, goToTab, openOverlay } = useNavigationActions();
  const { activeTabKey, activeOverlay, overlayPayload } = useTabNavigation();
  return (groupId: string, feature: string, goOn?: () => void): boolean => {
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
      goOnAfterKey(groupId, () => {
        goToTab(activeTabKey);
        if (activeOverlay) openOverlay(activeOverlay, overlayPayload);
        goOn?.();
      });
    });
    return true;
  };
}
