import { type QueryClient, type QueryKey, useQuery } from '@tanstack/react-query';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { RecordReader } from '@/records/recordReader';
import { readBirthdayConfig } from '@/records/settings/birthdayReader';
import { readGuardConfig } from '@/records/settings/guardReader';
import { api } from '../api/api';
import { validateReply } from '../api/validateReply';
import { recheckAfterDelay, verifyWrite } from '../api/writeOutcome';
import { SETTINGS_KEY } from './storedSettings';

/** A part of a community's settings that has requests of its own, such as the rules of its comment guard. */
type GroupRecord<Read> = { path: string; queryKey: QueryKey; read: RecordReader<Read> };

/** The rules of a community's comment guard. */
export const guardRecord = (groupId: string) => ({
  path: `/vk/comment-guard/${encodeURIComponent(groupId)}/config`,
  queryKey: ['commentGuard', groupId, 'config'],
  read: readGuardConfig,
});

/** A community's birthday greetings. */
export const birthdayRecord = (groupId: string) => ({
  path: `/vk/birthday/${encodeURIComponent(groupId)}/config`,
  queryKey: ['birthday', groupId],
  read: readBirthdayConfig,
});

const load = async <Read>({ path, read }: GroupRecord<Read>) =>
  validateReply((await api.get(path)).data, read);

export const useGroupRecord = <Read>(record: GroupRecord<Read>) =>
  useQuery({
    queryKey: record.queryKey,
    queryFn: () => load(record),
    // Always refetched, because other devices change it too.
    staleTime: 0,
    meta: { silent: true },
  });

/**
 * Applies changes to the record as the service has it now, and resolves with the saved one. `explainRefusal` says why
 * the result can't be saved.
 */
export async function saveGroupRecord<Config, Read extends { config: Config }>(
  client: QueryClient,
  record: GroupRecord<Read>,
  onto: (config: Config) => Config,
  explainRefusal: (config: Config) => string | undefined = () => undefined,
): Promise<Config> {
  const { path, queryKey, read } = record;
  const { config } = await load(record);
  const reason = explainRefusal(onto(config));
  if (reason) {
    // Refetched, so that the form shows the changes of both devices.
    void client.invalidateQueries({ queryKey });
    throw new Error(reason);
  }
  const isThere = ({ config }: Read) => isDeepEqual(onto(config), config);
  const saved = await verifyWrite(
    api.put(path, onto(config)).then(({ data }) => validateReply(data, read)),
    async () => {
      const now = await recheckAfterDelay(() => load(record), isThere);
      return isThere(now) ? now : undefined;
    },
  ).catch((error) => {
    for (const key of [queryKey, SETTINGS_KEY]) void client.invalidateQueries({ queryKey: key });
    throw error;
  });
  // A load that began earlier would bring the old record back.
  await client.cancelQueries({ queryKey });
  client.setQueryData(queryKey, saved);
  void client.invalidateQueries({ queryKey: SETTINGS_KEY });
  return saved.config;
}
