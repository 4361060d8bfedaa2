import { type QueryClient, useQuery } from '@tanstack/react-query';
import { GUARD_KEY, guardBase } from '@/comments/ban/guardPaths';
import { api } from '@/core/api/api';
import { recheckAfterDelay, verifyWrite } from '@/core/api/outcome';
import { validateReply } from '@/core/api/validateReply';
import { isDeepEqual } from '@/core/isDeepEqual';
import { SETTINGS_KEY } from '@/core/settings/settings';
import type { CommentGuardConfig, GuardConfigRead } from '@/records/settings/guard';
import { readGuardConfig } from '@/records/settings/guardReader';

const getPath = (gid: string) => `${guardBase(gid)}/config`;

const loadGuardConfig = async (gid: string) =>
  validateReply((await api.get(getPath(gid))).data, readGuardConfig);

/** A community's rules, and whether the service holds the key that they need. */
export function useGuardConfig(gid: string) {
  return useQuery({
    queryKey: GUARD_KEY(gid, 'config'),
    queryFn: () => loadGuardConfig(gid),
    // Other devices change them too.
    staleTime: 0,
    meta: { silent: true },
  });
}

/** Lays the changes `onto` the rules as they are now; resolves with the rules as saved. */
export async function saveGuardConfig(
  client: QueryClient,
  gid: string,
  onto: (config: CommentGuardConfig) => CommentGuardConfig,
): Promise<CommentGuardConfig> {
  const { config } = await loadGuardConfig(gid);
  const isThere = ({ config }: GuardConfigRead) => isDeepEqual(onto(config), config);
  const saved = await verifyWrite(
    api.put(getPath(gid), onto(config)).then(({ data }) => validateReply(data, readGuardConfig)),
    async () => {
      const now = await recheckAfterDelay(() => loadGuardConfig(gid), isThere);
      return isThere(now) ? now : undefined;
    },
  );
  const queryKey = GUARD_KEY(gid, 'config');
  // A load that began earlier would bring the old rules back.
  await client.cancelQueries({ queryKey });
  client.setQueryData(queryKey, saved);
  void client.invalidateQueries({ queryKey: SETTINGS_KEY });
  return saved.config;
}
