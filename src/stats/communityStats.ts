import { normalizeGroupId } from '@/core/community/communityIds';
import { VK_HOME_URL } from '@/core/vkHosts';
import type { Settings } from '@/records/settings/settings';

export type StatsTab = 'reach' | 'visitors' | 'posts' | 'time' | 'stories';

/** Whether the user's sign-in at VK lets the service read what VK counts of a community. */
export function canShowCommunityStats(
  settings: Pick<Settings, 'vk_auth' | 'vk_token'> | undefined,
): boolean {
  if (!settings) return false;
  // A sign-in of the older kind doesn't say what it allows.
  return settings.vk_auth ? settings.vk_auth.community_stats : Boolean(settings.vk_token);
}

export const resolveStatsTab = (tab: StatsTab, available: boolean): StatsTab =>
  !available && (tab === 'reach' || tab === 'visitors') ? 'posts' : tab;

/** VK's own page with the figures of a community, which it only has under the community's number. */
export function statsUrl(groupId: string | null | undefined): string | undefined {
  const id = normalizeGroupId(groupId ?? '').replace(/^-/, '');
  return /^[1-9]\d*$/.test(id) ? `${VK_HOME_URL}stats?gid=${id}` : undefined;
}
