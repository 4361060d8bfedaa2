import { hasCommunityToken } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';
import { showConfirm } from '@/ui/showConfirm';
import { useOpenKey } from './useOpenKey';

/**
 * Returns a function that asks for a community's key if a feature needs one that is missing. True means
 * that it had to ask, and the caller must stop there. Once the key is saved, the user returns to where he was, and
 * `goOn` is called.
 */
export function useCommunityKeyPrompt() {
  const { data: settings } = useSettings({ snapshot: true });
  const openKey = useOpenKey();
  return (groupId: string, feature: string, goOn?: () => void): boolean => {
    if (!settings || hasCommunityToken(settings, groupId)) return false;
    void showConfirm({
      title: 'Нужен ключ сообщества',
      message: `${feature} работает только с ключом сообщества. Публиковать посты можно и без него.`,
      yes: 'Добавить ключ',
      no: 'Не сейчас',
    }).then((isAgreed) => {
      if (isAgreed) openKey(groupId, goOn);
    });
    return true;
  };
}
