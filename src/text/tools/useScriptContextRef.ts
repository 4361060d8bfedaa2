import { type RefObject, useLayoutEffect, useRef } from 'react';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useSettings } from '@/core/settings/settings';
import type { VkCall } from './resolveVkMentions';
import type { ScriptContext } from './runScript';

const vkCall: VkCall = (method, params) => createVkProxyApi('admin').call(method, params);

/** The current context of the text tools, for a post of this community. A ref, since it is read only on a press. */
export function useScriptContextRef(groupId: string | null): RefObject<ScriptContext> {
  const { groups } = useActiveGroup();
  const hashtags = groups.find(({ group_id }) => group_id === groupId)?.hashtags ?? null;
  const { data: settings } = useSettings();
  const context = useRef<ScriptContext>({ vkCall });
  useLayoutEffect(() => {
    context.current = {
      hashtags,
      replacements: settings?.text_replacements ?? null,
      vkCall,
    };
  });
  return context;
}
