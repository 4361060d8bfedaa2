import { useDeferredValue } from 'react';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import type { GroupEntry, Settings } from '@/records/settings/settings';
import { pluralize } from '@/ui/format/formatNumber';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';

/** The number of the community's members. VK is asked only while the home tab is shown. */
export function useMembersText(community: GroupEntry, settings: Settings): string {
  const vk = useAdminVkApi();
  const { activeTabKey } = useTabNavigation();
  // The request waits until the first screen is shown.
  const isScreenReady = useDeferredValue(true, false);
  const hasKey = Boolean(community.community_token);
  const isLoginWorking = Boolean(settings.vk_token) && !settings.vk_token_invalid_at;
  const isEnabled = hasKey && isLoginWorking && isScreenReady && activeTabKey === 'home';
  const { data, isError } = useGroupInfo(isEnabled ? vk : undefined, community.group_id);
  return membersText({ hasKey, isLoginWorking, isFailed: isError, info: data });
}

const UNKNOWN = 'Количество участников недоступно';

type MembersInput = {
  hasKey: boolean;
  isLoginWorking: boolean;
  isFailed: boolean;
  /** VK's reply, once there is one. */
  info: { members_count?: number } | undefined;
};

/** The line under the name of the active community. */
function membersText({ hasKey, isLoginWorking, isFailed, info }: MembersInput): string {
  if (!hasKey) return 'Нет ключа';
  if (!isLoginWorking) return UNKNOWN;
  if (!info) return isFailed ? UNKNOWN : 'Участники: …';
  const { members_count: count } = info;
  if (count === undefined || !Number.isInteger(count) || count < 0) return UNKNOWN;
  return pluralize(count, 'участник', 'участника', 'участников');
}
