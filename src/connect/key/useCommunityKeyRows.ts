import { useEditorGroups } from '@/connect/communities/useEditorGroups';
import { normalizeGroupId } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';

/** A community as the key step lists it. */
export type CommunityKeyRow = {
  /** As `normalizeGroupId` gives it. */
  id: string;
  name: string;
  hasKey: boolean;
  skipped: boolean;
  /** What the connected VK page is in this community. */
  role: 'admin' | 'editor' | 'unknown';
};

const ADMIN_LEVEL = 3;

/** The account's communities and the state of their keys. */
export function useCommunityKeyRows() {
  const { data: settings } = useSettings();
  const { data: editable } = useEditorGroups(Boolean(settings?.vk_token));

  function roleIn(id: string): CommunityKeyRow['role'] {
    const level = editable?.find((group) => String(group.id) === id)?.admin_level;
    if (!level) return 'unknown';
    return level >= ADMIN_LEVEL ? 'admin' : 'editor';
  }
  return settings?.groups.map((group): CommunityKeyRow => {
    const id = normalizeGroupId(group.group_id);
    return {
      id,
      name: group.display_name,
      hasKey: Boolean(group.community_token),
      skipped: group.community_token_skipped,
      role: roleIn(id),
    };
  });
}
