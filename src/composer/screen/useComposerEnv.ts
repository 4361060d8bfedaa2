import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { Target } from '../draft/ComposerState';

/** The settings and rights of the garage that the post is for, and the communities that it can go to. */
export function useComposerEnv() {
  const env = useGarageEnv();
  const { canChooseGroup, groupId, groupName = '' } = env;
  const groups: readonly Target[] =
    canChooseGroup || !groupId ? env.groups : [{ group_id: groupId, display_name: groupName }];
  return { ...env, groups };
}
