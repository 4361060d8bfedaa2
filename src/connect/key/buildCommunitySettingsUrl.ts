import { parseTypedGroupId } from '@/core/community/communityIds';
import { VK_ALT_DOMAIN } from '@/core/vkHosts';

/** VK's page of a community's access keys; null when the text names no community. */
export function buildCommunitySettingsUrl(community: string): string | null {
  const id = parseTypedGroupId(community);
  return id && `https://${VK_ALT_DOMAIN}/${/^\d+$/.test(id) ? 'club' : ''}${id}?act=tokens`;
}
