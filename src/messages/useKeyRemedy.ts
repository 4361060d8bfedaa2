import { useOpenKey } from '@/connect/key/useOpenKey';
import { VkApiError } from '@/core/api/VkApiError';
import type { EmptyText } from '@/ui/list/EmptyState';

/** The way to the community's key, for a list that VK has refused because of it. */
export function useKeyRemedy(groupId: string): (error: Error) => EmptyText['action'] {
  const openKey = useOpenKey();
  return (error) =>
    error instanceof VkApiError && error.isKeyRefused
      ? { title: 'Перейти к ключу сообщества', onPress: () => openKey(groupId) }
      : undefined;
}
