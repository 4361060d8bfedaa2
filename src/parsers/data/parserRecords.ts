/*
 * Reads parsers from the service and holds the key their list is cached under. `readParser` is the
 * one description of a parser's fields: the list loaded here and the single replies in
 * `createParser` both go through it.
 */
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { changeItem } from '@/core/cache/listChanges';
import { utcNow } from '@/records/idsAndTimes';
import type { Parser } from '@/records/parsers';
import { hasId, recordReader, textOrNull, texts } from '@/records/recordReader';

export const parsersKey = ['parsers'] as const;

export const readParser = recordReader<Parser>(hasId, {
  id: '',
  created_at: utcNow,
  updated_at: utcNow,
  is_deleted: false,
  name: '',
  parser_type: 'site',
  source_url: textOrNull,
  cron: textOrNull,
  is_active: true,
  is_snapshot: false,
  is_cycle: false,
  default_include_source: false,
  default_groups: texts,
  post_immediately: false,
  keyword: textOrNull,
  search_count: 50,
  last_run: null,
  next_run: null,
  last_status: 'idle',
});

/** How a parser has run. Its other fields stay as they are: the user may have changed them since. */
export const showRun = ({ id, last_run, last_status }: Parser) =>
  changeItem<Parser>(id, { last_run, last_status });

/**
 * The signal lets a caller cancel the request; callers that poll or create leave it out.
 */
export const loadParsers = async (signal?: AbortSignal): Promise<Parser[]> =>
  validateListReply((await api.get('/parsers', { signal })).data, readParser);
