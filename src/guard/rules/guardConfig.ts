import { type QueryClient, useQuery } from '@tanstack/react-query';
import { GUARD_KEY, guardBase } from '@/comments/ban/guardPaths';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { recheckAfterDelay, verifyWrite } from '@/core/api/writeOutcome';
import { isDeepEqual } from '@/core/isDeepEqual';
import { SETTINGS_KEY } from '@/core/settings/settings';
import type { CommentGuardConfig, GuardConfigRead } from '@/records/settings/guard';
import { readGuardConfig } from '@/records/settings/guardReader';
import { ALLOWED_DOMAINS_MAX, STOP_WORDS_MAX } from './ruleLists';

const getPath = (gid: string) => `${guardBase(gid)}/config`;

const loadGuardConfig = async (gid: string) =>
  validateReply((await api.get(getPath(gid))).data, readGuardConfig);

/** A community's rules, and whether the service holds the key that they need. */
export function useGuardConfig(gid: string) {
  return useQuery({
    queryKey: GUARD_KEY(gid, 'config'),
    queryFn: () => loadGuardConfig(gid),
    // Always refetched, because other devices change the rules too.
    staleTime: 0,
    meta: { silent: true },
  });
}

/** Applies changes to the rules as the service has them now, and resolves with the saved rules. */
export async function saveGuardConfig(
  client: QueryClient,
  gid: string,
  onto: (config: CommentGuardConfig) => CommentGuardConfig,
): Promise<CommentGuardConfig> {
  const queryKey = GUARD_KEY(gid, 'config');
  const { config } = await loadGuardConfig(gid);
  const reason = explainTooMany(onto(config));
  if (reason) {
    // Refetched, so that the form shows the entries of both devices.
    void client.invalidateQueries({ queryKey });
    throw new Error(reason);
  }
  const isThere = ({ config }: GuardConfigRead) => isDeepEqual(onto(config), config);
  const saved = await verifyWrite(
    api.put(getPath(gid), onto(config)).then(({ data }) => validateReply(data, readGuardConfig)),
    async () => {
      const now = await recheckAfterDelay(() => loadGuardConfig(gid), isThere);
      return isThere(now) ? now : undefined;
    },
  );
  // A load that began earlier would bring the old rules back.
  await client.cancelQueries({ queryKey });
  client.setQueryData(queryKey, saved);
  void client.invalidateQueries({ queryKey: SETTINGS_KEY });
  return saved.config;
}

/** Each of two devices may have added the last entries for which a list has room. */
function explainTooMany({ stop_words, allowed_domains }: CommentGuardConfig): string | undefined {
  const tell = (what: string, count: number, max: number) =>
    count > max
      ? `вместе с добавленными на другом устройстве ${what} ${count}, а помещается ${max}. Удалите лишние`
      : undefined;
  return (
    tell('стоп-слов', stop_words.length, STOP_WORDS_MAX) ??
    tell('сайтов', allowed_domains.length, ALLOWED_DOMAINS_MAX)
  );
}
