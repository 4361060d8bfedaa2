import { createVkProxyApi, hasAdminToken, type VkProxyClient } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';

const adminVk = createVkProxyApi('admin');

/** Runs VK's methods with the user's own key; none until the account is connected to VK. */
export function useAdminVkApi(): VkProxyClient | undefined {
  const { data: settings } = useSettings({ snapshot: true });
  return hasAdminToken(settings) ? adminVk : undefined;
}
