import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { Target } from '../draft/ComposerState';

/** The settings and communities of the garage that the post is for. A team's garage has one community. */
export function useComposerEnv() {
  const scope = useGarageScope();
  const env = useGarageEnv();
  const isShared = scope.kind === 'shared';
  const { groupId, groupName } = env;
  const groups: readonly Target[] =
    isShared && groupId
      ? [{ group_id: groupId, display_name: groupName || scope.name }]
      : env.groups;
  return { ...env, scope, isShared, groups };
}
