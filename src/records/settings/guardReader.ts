/*
 * Turns the guard's replies into records through `recordReader`, with a check and a table of
 * defaults or nested readers for each kind. The rules are read leniently, field by field, whereas
 * an event or a banned item without a usable id is refused.
 */
import { hasId, isVkId, listReader, recordReader, texts } from '@/records/recordReader';
import type {
  BannedItem,
  CommentGuardConfig,
  GuardConfigRead,
  GuardEvent,
  RuleAction,
  StopWordRule,
} from './guard';

const isAny = () => true;

const readAction = recordReader<RuleAction>(isAny, { reply: '', ban: null, ban_on_repeat: false });
/**
 * Gives a rule an action even if its value cannot be read: the fallback reads `{}`, which yields
 * the defaults. The cast relies on `isAny` accepting that empty object.
 */
const action = (value: unknown) => readAction(value) ?? (readAction({}) as RuleAction);

/**
 * A word needs a pattern that is not empty. An unreadable `action` becomes null here and not the
 * default action, so that the word is not given one of its own.
 */
const readStopWord = recordReader<StopWordRule>(
  ({ pattern }) => typeof pattern === 'string' && pattern,
  { pattern: '', action: (value) => readAction(value) ?? null },
);

/** Reads the rules of one community. Unknown fields stay, so that a save sends them back. */
const readRules = recordReader<CommentGuardConfig>(isAny, {
  enabled: false,
  observe: false,
  links_external: true,
  links_vk: false,
  allowed_domains: texts,
  links_action: action,
  stop_words: listReader(readStopWord),
  stop_words_action: action,
  flood: false,
  flood_action: action,
});

/**
 * The check reads `config` first, so the cast in the table below meets only a value that
 * `readRules` has accepted.
 */
export const readGuardConfig = recordReader<GuardConfigRead>(({ config }) => readRules(config), {
  config: (value) => readRules(value) as CommentGuardConfig,
  community_token_present: false,
});

/**
 * `action` must be a string, or the default 'pending' would stand in for an outcome that nobody
 * reported.
 */
export const readGuardEvent = recordReader<GuardEvent>(
  (event) => hasId(event) && typeof event.action === 'string',
  {
    id: '',
    group_id: '',
    source: 'wall',
    comment_id: 0,
    object_id: 0,
    from_id: 0,
    from_name: null,
    text: '',
    rule: '',
    matched: null,
    action: 'pending',
    error: null,
    ban_term: null,
    reply_comment_id: null,
    reply_error: null,
    created_at: '',
  },
);

export const readBannedItem = recordReader<BannedItem>(({ owner_id }) => isVkId(owner_id), {
  owner_id: 0,
  name: '',
  photo: null,
  type: 'user',
  end_date: null,
  reason: 0,
  comment: '',
  date: 0,
});
