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
  isActive: boolean;
  includeSource: boolean;
  postImmediately: boolean;
  groupId: string | null;
};

export const EMPTY_PARSER: NewParserFields = {
  kind: 'source',
  name: '',
  address: '',
  keyword: '',
  cron: '*/30 * * * *',
  isActive: true,
  includeSource: false,
  postImmediately: false,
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
    is_active: fields.isActive,
    default_include_source: fields.includeSource,
    // No screen shows it for the parsers of VK, so it must not be on there.
    post_immediately: kind === 'source' && fields.postImmediately,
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
