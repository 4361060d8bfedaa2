import { getCommunityNumber } from '@/core/community/communityIds';
import { VK_HOME_URL } from '@/core/vkHosts';
import type { Settings } from '@/records/settings/settings';

export type StatsTab = 'reach' | 'visitors' | 'posts' | 'time' | 'stories';

/** Whether the user's VK login grants access to community statistics. */
export function canShowCommunityStats(
  settings: Pick<Settings, 'vk_auth' | 'vk_token'> | undefined,
): boolean {
  if (!settings) return false;
  // Older logins have no `vk_auth`, so their permissions are unknown.
  return settings.vk_auth ? settings.vk_auth.community_stats : Boolean(settings.vk_token);
}

export const resolveStatsTab = (tab: StatsTab, available: boolean): StatsTab =>
  !available && (tab === 'reach' || tab === 'visitors') ? 'posts' : tab;

/** VK's web page with the statistics. It needs the numeric id of the community. */
export function statsUrl(groupId: string | null | undefined): string | undefined {
  const id = getCommunityNumber(groupId);
  return id && `${VK_HOME_URL}stats?gid=${id}`;
}
