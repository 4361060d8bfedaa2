import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { Target } from '../draft/ComposerState';

/** The settings and rights of the garage that the post is for, and the communities that it can go to. */
export function useComposerEnv() {
  const env = useGarageEnv();
  const { canChooseGroup, groupId, groupName = '', storyLinkSupported } = env;
  const group = { display_name: groupName, story_link_supported: storyLinkSupported };
  const groups: readonly Target[] =
    canChooseGroup || !groupId ? env.groups : [{ ...group, group_id: groupId }];
  return { ...env, groups };
}
