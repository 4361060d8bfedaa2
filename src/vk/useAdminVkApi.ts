import { createVkProxyApi, hasAdminToken, type VkProxyClient } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';

const adminVk = createVkProxyApi('admin');

/** VK's API with the user's own key; undefined while the account isn't connected to VK. */
export function useAdminVkApi(): VkProxyClient | undefined {
  const { data: settings } = useSettings({ snapshot: true });
  return hasAdminToken(settings) ? adminVk : undefined;
}

/** True if there is no key, or the settings that tell so couldn't be loaded. */
export function useIsVkMissing(): boolean {
  const { data: settings, isFetched } = useSettings({ snapshot: true });
  return settings ? !hasAdminToken(settings) : isFetched;
}
