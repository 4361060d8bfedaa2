import type { QueryClient } from '@tanstack/react-query';
import { guardRecord, saveGroupRecord, useGroupRecord } from '@/core/settings/groupRecord';
import type { CommentGuardConfig } from '@/records/settings/guard';
import { ALLOWED_DOMAINS_MAX, STOP_WORDS_MAX } from './ruleLists';

/** A community's rules, and whether the service holds the key that they need. */
export const useGuardConfig = (gid: string) => useGroupRecord(guardRecord(gid));

/** Applies changes to the rules as the service has them now, and resolves with the saved rules. */
export const saveGuardConfig = (
  client: QueryClient,
  gid: string,
  onto: (config: CommentGuardConfig) => CommentGuardConfig,
) => saveGroupRecord(client, guardRecord(gid), onto, explainTooMany);

/** Each of two devices may have added the last entries for which a list has room. */
function explainTooMany({ stop_words, allowed_domains }: CommentGuardConfig): string | undefined {
  const tell = (what: string, count: number, max: number) =>
    count > max ? `${what} с двух устройств ${count}, а можно ${max}. Удалите лишние` : undefined;
  return (
    tell('стоп-слов', stop_words.length, STOP_WORDS_MAX) ??
    tell('сайтов', allowed_domains.length, ALLOWED_DOMAINS_MAX)
  );
}
