import { type RefObject, useLayoutEffect, useRef } from 'react';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import type { VkCall } from './resolveVkMentions';
import type { ScriptContext } from './runScript';

const vkCall: VkCall = (method, params) => createVkProxyApi('admin').call(method, params);

/** The current context of the text tools, for a post of this community. A ref, since it is read only on a press. */
export function useScriptContextRef(groupId: string | null): RefObject<ScriptContext> {
  const { groups } = useActiveGroup();
  // In a team's garage the number has the minus that VK puts before those of communities.
  const group = findCommunity(groups, groupId?.replace(/^-/, '') ?? '');
  const { data: settings } = useSettings();
  const context = useRef<ScriptContext>({ vkCall });
  useLayoutEffect(() => {
    context.current = {
      hashtags: groupId && !group ? undefined : (group?.hashtags ?? null),
      replacements: settings?.text_replacements ?? null,
      vkCall,
    };
  });
  return context;
}
