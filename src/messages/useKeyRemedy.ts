import { VkApiError } from '@/core/api/VkApiError';
import { useShowSettings } from '@/navigation/useShowSettings';
import type { EmptyText } from '@/ui/list/EmptyState';

/** The way to the community's key, for a list that VK has refused because of it. */
export function useKeyRemedy(groupId: string): (error: Error) => EmptyText['action'] {
  const showSettings = useShowSettings();
  return (error) =>
    error instanceof VkApiError && error.isKeyRefused
      ? {
          title: 'Открыть ключ сообщества',
          onPress: () => showSettings('settings', { focus: 'community_token', group_id: groupId }),
        }
      : undefined;
}
