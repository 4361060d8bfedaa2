import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validatePageReply } from '@/core/api/validateReply';
import { readVkEditorGroup } from '@/records/vk/vkConnect';

/**
 * The VK communities that the connected page may edit. Refetched by every screen that opens and at every
 * return to the app, since rights are given at VK and communities removed on other devices.
 */
export function useEditorGroups(enabled = true) {
  return useQuery({
    queryKey: ['vk-connect', 'editor-groups'],
    queryFn: async ({ signal }) => {
      const { data } = await api.get('/vk-connect/editor-groups', { signal });
      return validatePageReply(data, readVkEditorGroup).items;
    },
    enabled,
    staleTime: 0,
    gcTime: 0,
    retry: 1,
    // The screen with the list shows the error itself.
    meta: { silent: true },
  });
}
