import type { ParserCreate, ParserType } from '@/records/parsers';
import { cronDescribe } from '../cron/cronDescribe';
import { validateCron } from '../cron/validateCron';
import { isTelegramAddress } from '../data/parserTexts';

export type NewParserKind = 'source' | 'vk_search' | 'vk_wall';

/** What is typed for a new parser. The kinds share it, so nothing is lost between them. */
export type NewParserFields = {
  kind: NewParserKind;
  name: string;
  address: string;
  keyword: string;
  cron: string;
  is_active: boolean;
  default_include_source: boolean;
  post_immediately: boolean;
  groupId: string | null;
};

export const EMPTY_PARSER: NewParserFields = {
  kind: 'source',
  name: '',
  address: '',
  keyword: '',
  cron: '*/30 * * * *',
  is_active: true,
  default_include_source: false,
  post_immediately: false,
  groupId: null,
};

function typeOf({ kind, address }: NewParserFields): ParserType {
  if (kind !== 'source') return kind;
  return isTelegramAddress(address) ? 'telegram_channel' : 'site';
}

export function bodyOf(fields: NewParserFields): ParserCreate {
  const { kind, groupId } = fields;
  return {
    name: fields.name.trim(),
    parser_type: typeOf(fields),
    is_active: fields.is_active,
    default_include_source: fields.default_include_source,
    // No screen shows it for the parsers of VK, so it must not be on there.
    post_immediately: kind === 'source' && fields.post_immediately,
    default_groups: groupId ? [groupId] : [],
    ...(kind === 'vk_search'
      ? { keyword: fields.keyword.trim() }
      : { source_url: fields.address.trim() }),
    ...(kind === 'source' && { cron: fields.cron.trim() }),
  };
}

export function isComplete(fields: NewParserFields, groupIds: readonly string[]): boolean {
  const { kind, name, address, keyword, cron, groupId } = fields;
  if (kind === 'vk_wall') return address.trim() !== '';
  if (name.trim() === '') return false;
  if (kind === 'vk_search') return keyword.trim() !== '';
  const hasSchedule = cronDescribe(cron).valid && validateCron(cron) === null;
  return address.trim() !== '' && hasSchedule && groupId !== null && groupIds.includes(groupId);
}
