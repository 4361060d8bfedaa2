/*
 * Checks a new comment against its community's guard rules and carries out what the first broken
 * rule asks for. The rule is found first, then the earlier journal events decide on a ban and on
 * an answer, and only then are comments removed and new events written. The journal is therefore
 * both the output and the memory of this code: repeats and the hourly limit on answers are read
 * from it. In observe mode the same decisions are made, but they are only recorded.
 */
import { normalizeGroupId } from '@/core/community/communityIds';
import type { BanTerm, CommentGuardConfig, GuardRule, RuleAction } from '@/records/settings/guard';
import { getSettings } from '../settings';
import { ban, findOwner } from '../vk/bans';
import { communityNumber, getVk } from '../vk/getVk';
import { addComment, findComment, removeComment } from '../vk/methods/comments';
import { type KeptComment, unixTime } from '../vk/vkRecords';
import type { Account } from '../world';
import { addEvent, listEvents } from './journal';

type Violation = { rule: GuardRule; matched?: string; action: RuleAction };

const SITE = /(?:https?:\/\/)?((?:[a-zа-яё\d-]+\.)+[a-zа-яё]{2,})(\/[^\s]*)?/giu;
const VK = /^(?:(?:m|www)\.)?vk\.(?:com|ru)$/;
const REPEATS = { times: 3, within: 10 * 60, shortest: 12 };

/** Applies the community's rules to a comment that has just been written. */
export function watchComment(account: Account, group: number, comment: KeptComment) {
  const config = getSettings(account).groups.find(
    ({ group_id }) => communityNumber(account, group_id) === group,
  )?.comment_guard;
  if (!config?.enabled || comment.from_id === getVk(account).people[0]?.id) return;
  const found = violation(account, group, comment, config);
  if (!found) return;
  const { rule, matched, action } = found;
  const { from_id } = comment;
  // Must be read before the loop below adds events, or the comment would count as its own repeat.
  // Observed and restored events don't count, because their actions don't begin with "deleted".
  const isRepeat = listEvents(account, group).some(
    (event) => event.from_id === from_id && event.action.startsWith('deleted'),
  );
  // With a ban of "week" and `ban_on_repeat`, the first violation gives null and the next one
  // "week". Without `ban_on_repeat` the first already gives "week".
  const term = action.ban && (isRepeat || !action.ban_on_repeat) ? action.ban : null;
  // Flood removes the earlier copies too, not just the comment that reached the limit. The filter
  // returns a new array, so removals don't disturb the loop.
  const copies = rule === 'flood' ? findCopies(account, comment) : [comment];
  for (const copy of copies) {
    const fields = { ...describeComment(account, group, copy), rule, matched: matched ?? null };
    // `ban_term` records the ban that would have followed. Nothing is removed, answered or banned.
    if (config.observe) {
      addEvent(account, { ...fields, action: 'observed', ban_term: term });
      continue;
    }
    removeComment(getVk(account), -group, copy.id);
    // Three flooding copies get one answer, since only the new comment is answered. The answer
    // comes before this comment's event is added, so its hourly check sees earlier events only.
    const reply = copy === comment ? answer(account, group, comment, found) : null;
    const outcome = term ? 'deleted_banned' : 'deleted';
    addEvent(account, { ...fields, action: outcome, ban_term: term, reply_comment_id: reply });
  }
  if (term && !config.observe) ban(account, group, from_id, term as BanTerm);
}

/** The fields of a journal event for a comment, with a copy of the comment. */
export const describeComment = (account: Account, group: number, comment: KeptComment) => ({
  group_id: String(group),
  comment_id: comment.id,
  object_id: comment.post_id,
  from_id: comment.from_id,
  from_name: findOwner(account, comment.from_id).name || null,
  text: comment.text,
  comment: { ...comment },
});

/**
 * The order sets the priority: stop words, then links in the order of the text, then flood. The
 * first match decides the action, even if a later rule is stricter.
 */
function violation(
  account: Account,
  group: number,
  comment: KeptComment,
  config: CommentGuardConfig,
): Violation | undefined {
  const { stop_words, stop_words_action, allowed_domains, links_action } = config;
  const word = stop_words.find(({ pattern }) => wordPattern(pattern).test(plain(comment.text)));
  if (word) {
    return { rule: 'stop_word', matched: word.pattern, action: word.action ?? stop_words_action };
  }
  for (const [, host = '', path = ''] of comment.text.toLowerCase().matchAll(SITE)) {
    const isVk = VK.test(host);
    // A VK link is judged by this check alone: `allowed_domains` doesn't exempt it, and it never
    // counts as external, even when `links_vk` is off.
    if (isVk && config.links_vk && communityNumber(account, normalizeGroupId(path)) !== group) {
      return { rule: 'link_vk', action: links_action };
    }
    // The added dot limits the match to real subdomains: "example.com" allows "shop.example.com"
    // but not "myexample.com".
    const isAllowed = allowed_domains.some((each) => host === each || host.endsWith(`.${each}`));
    if (!isVk && config.links_external && !isAllowed) {
      return { rule: 'link_external', matched: host, action: links_action };
    }
  }
  const isFlood = config.flood && findCopies(account, comment).length >= REPEATS.times;
  return isFlood ? { rule: 'flood', action: config.flood_action } : undefined;
}

/**
 * Applied to both sides of a comparison, so that case and the choice between "ё" and "е" make no
 * difference.
 */
const plain = (text: string) => text.toLowerCase().replaceAll('ё', 'е');

/** Whole words; a star stands for any letters. */
function wordPattern(pattern: string) {
  // Special characters are escaped first, with the star left out, because escaping later would
  // break the inserted classes. "скид*" becomes "скид[\p{L}\p{N}]*" and finds "скидки".
  const words = plain(pattern.trim())
    .replace(/[.+?^${}()|[\]\\]/g, '\\$&')
    .replace(/\*+/g, '[\\p{L}\\p{N}]*')
    .replace(/\s+/g, '\\s+');
  // Lookarounds mark the word's edges because `\b` knows only Latin letters, digits and the
  // underscore, and would fail around Cyrillic.
  return new RegExp(`(?<![\\p{L}\\p{N}])${words}(?![\\p{L}\\p{N}])`, 'u');
}

/**
 * Copies share the wall, the author and the text, and are less than ten minutes old. Texts under
 * 12 characters have no copies, so short replies such as "спасибо" never count as flood.
 */
const findCopies = (account: Account, { owner_id, from_id, text }: KeptComment) =>
  text.trim().length < REPEATS.shortest
    ? []
    : getVk(account).comments.filter(
        (each) =>
          each.owner_id === owner_id &&
          each.from_id === from_id &&
          each.date > unixTime() - REPEATS.within &&
          plain(each.text.trim()) === plain(text.trim()),
      );

/** Answers in the name of the community: each person once an hour, and no communities. */
function answer(
  account: Account,
  group: number,
  { from_id, post_id, reply_to_comment }: KeptComment,
  { matched = '', action: { reply } }: Violation,
) {
  const vk = getVk(account);
  const isRecent = listEvents(account, group).some(
    (event) =>
      event.from_id === from_id &&
      event.reply_comment_id !== null &&
      Date.parse(event.created_at) > Date.now() - 3_600_000,
  );
  // Negative ids are communities. Null is also what the event stores, so an unanswered violation
  // doesn't start the hour.
  if (!reply.trim() || from_id < 0 || isRecent) return null;
  const name = vk.people.find(({ id }) => id === from_id)?.first_name;
  // The name becomes a VK mention such as "[id5|Анна]". For rules that give no `matched`, the word
  // is replaced with nothing.
  const text = reply.replaceAll('{имя}', `[id${from_id}|${name}]`).replaceAll('{слово}', matched);
  // The offending comment is already removed, so the answer goes under the comment that it replied
  // to, if that one is found.
  const below = findComment(vk, -group, reply_to_comment)?.id;
  return addComment(vk, { owner_id: -group, post_id, from_id: -group, text }, below).id;
}
