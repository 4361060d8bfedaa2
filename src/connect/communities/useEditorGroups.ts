import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/service/api';
import { arrivedPage } from '@/core/service/arrivals';
import { readVkEditorGroup } from '@/records/vk/vkConnect';

/**
 * The VK communities that the connected page may edit. Asked for anew by every screen that opens and
 * at every return to the app: the rights are given, and communities removed, elsewhere.
 */
export function useEditorGroups(enabled = true) {
  return useQuery({
    queryKey: ['vk-connect', 'editor-groups'],
    queryFn: async ({ signal }) => {
      const { data } = await api.get('/vk-connect/editor-groups', { signal });
      return arrivedPage(data, readVkEditorGroup).items;
    },
    enabled,
    staleTime: 0,
    gcTime: 0,
    retry: 1,
    // Told where the list is shown.
    meta: { silent: true },
  });
}
