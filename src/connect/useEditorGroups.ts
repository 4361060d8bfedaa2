import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/service/api';
import { VkEditorGroupsReplySchema } from '@/records/vkConnect';

export const EDITOR_GROUPS_KEY = ['vk-connect', 'editor-groups'] as const;

/** The VK communities that the connected page may edit, asked for anew by every screen that opens. */
export function useEditorGroups(enabled = true) {
  return useQuery({
    queryKey: EDITOR_GROUPS_KEY,
    queryFn: async ({ signal }) => {
      const { data } = await api.get('/vk-connect/editor-groups', { signal });
      return VkEditorGroupsReplySchema.parse(data).items ?? [];
    },
    enabled,
    refetchOnMount: 'always',
    retry: 1,
  });
}
