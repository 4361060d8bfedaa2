import { useDeferredValue } from 'react';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import type { GroupEntry, Settings } from '@/records/settings/settings';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { membersText } from './membersText';

/** How many follow the community; VK is asked only while this tab is in front. */
export function useMembersText(community: GroupEntry, settings: Settings): string {
  const vk = useAdminVkApi();
  const { activeTabKey } = useTabNavigation();
  // The first screen stands before anything is asked for it.
  const isStanding = useDeferredValue(true, false);
  const hasKey = Boolean(community.community_token);
  const isLoginWorking = Boolean(settings.vk_token) && !settings.vk_token_invalid_at;
  const isAsked = hasKey && isLoginWorking && isStanding && activeTabKey === 'home';
  const { data, isError } = useGroupInfo(isAsked ? vk : undefined, community.group_id);
  return membersText({ hasKey, isLoginWorking, isFailed: isError, info: data });
}
