/*
 * Describes the form for a new parser, from its empty state to the body sent on creation. The same
 * fields serve all three kinds, so the functions here decide by kind which of them count:
 * isComplete tells whether enough is filled in, and toParserBody picks and trims what is sent.
 */
import type { ParserCreate, ParserType } from '@/records/parsers';
import { cronDescribe } from '../cron/cronDescribe';
import { validateCron } from '../cron/validateCron';
import { isTelegramAddress } from '../data/parserTexts';

export type NewParserKind = 'source' | 'vk_search' | 'vk_wall';

/** The fields of the form. All kinds share them, so that nothing is lost when the kind is changed. */
export type NewParserFields = {
  kind: NewParserKind;
  name: string;
  address: string;
  keyword: string;
  cron: string;
  is_active: boolean;
  default_include_source: boolean;
  post_immediately: boolean;
  /**
   * Null until a group is chosen; the body then carries an empty default_groups.
   */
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

/**
 * The two VK kinds are parser types already. A source is split by its address into a Telegram
 * channel or a site, so the user needn't say which it is.
 */
function detectParserType({ kind, address }: NewParserFields): ParserType {
  if (kind !== 'source') return kind;
  return isTelegramAddress(address) ? 'telegram_channel' : 'site';
}

/**
 * Text typed for another kind stays in the form but isn't sent: a search goes with keyword and no
 * source_url, a wall the other way round, and cron goes with a source alone.
 */
export function toParserBody(fields: NewParserFields): ParserCreate {
  const { kind, groupId } = fields;
  return {
    name: fields.name.trim(),
    parser_type: detectParserType(fields),
    is_active: fields.is_active,
    default_include_source: fields.default_include_source,
    // VK parsers have no switch for it, so it must be off.
    post_immediately: kind === 'source' && fields.post_immediately,
    default_groups: groupId ? [groupId] : [],
    ...(kind === 'vk_search'
      ? { keyword: fields.keyword.trim() }
      : { source_url: fields.address.trim() }),
    ...(kind === 'source' && { cron: fields.cron.trim() }),
  };
}

/**
 * A wall needs just its address, so it is checked before the name. A search needs a name and a
 * keyword. A source needs a name, an address, a schedule that passes both cron checks, and a group
 * that is still in groupIds.
 */
export function isComplete(fields: NewParserFields, groupIds: readonly string[]): boolean {
  const { kind, name, address, keyword, cron, groupId } = fields;
  if (kind === 'vk_wall') return address.trim() !== '';
  if (name.trim() === '') return false;
  if (kind === 'vk_search') return keyword.trim() !== '';
  const hasSchedule = cronDescribe(cron).valid && validateCron(cron) === null;
  return address.trim() !== '' && hasSchedule && groupId !== null && groupIds.includes(groupId);
}
