/*
 * Turns a garage item into a post on its community's wall, a story, or both. The conditions are
 * tested first, so a refusal leaves the wall unchanged. The item itself is not modified: the
 * result holds the fields that changed, and the caller stores them. The text is built from the
 * inside out: source line, variables, tracked links, then the ad mark. Source lines written by
 * users are held apart from the items, under the id of the item or the first of its series.
 */
import type { GarageItem } from '@/records/posts/garage';
import { findMissingRequisites, newErid } from '../ord';
import { isVkPostLink, withTrackedLinks } from '../posts/links';
import { getSettings, hasVkLogin } from '../settings';
import { withValues } from '../variables';
import { attachmentsAtVk } from '../vk/attachments';
import { addPost, communityNumber, getVk } from '../vk/getVk';
import { addComment } from '../vk/methods/comments';
import { publishStory } from '../vk/stories';
import { type Account, perAccount } from '../world';

/** Puts the item on its community's wall, or says why it could not go there. */
export function publishItem(account: Account, item: GarageItem): Partial<GarageItem> {
  const entry = getSettings(account).groups.find(({ group_id }) => group_id === item.target_group);
  const failed = (fail_reason: string) => ({ status: 'failed', fail_reason }) as const;
  if (!entry) return failed('Сообщество не выбрано или больше не подключено');
  if (!hasVkLogin(account)) return failed('Нужно заново войти в VK');

  // The planned time gives way to the actual one, also for posts sent by hand.
  const sent: Partial<GarageItem> = {
    status: 'sent',
    scheduled_at: new Date().toISOString(),
    fail_reason: null,
    sent_to: [entry.display_name],
  };
  // Leaves before the wall is touched, so the result has no `vk_post_id`.
  if (item.story_only) {
    const { ok, error } = publishStory(account, item, entry.group_id, null);
    return ok ? { ...sent, story_error: null } : failed(error ?? 'История не вышла');
  }

  const missing = item.is_ad ? findMissingRequisites(item) : [];
  if (missing.length > 0) return failed(`Нет erid. Заполните в реквизитах: ${missing.join(', ')}`);
  // An erid the item already has is used again; a new one is made only for an ad without.
  const erid = item.is_ad ? (item.erid ?? newErid()) : null;

  // Communities own their walls under negative ids: number 7 becomes owner -7.
  const owner_id = -(communityNumber(account, entry.group_id) ?? 0);
  const vk = getVk(account);
  // Empty parts are dropped before joining, so an ad without text starts with its mark and not
  // with blank lines.
  const { id } = addPost(vk, {
    owner_id,
    ...(item.signed && { signer_id: vk.people[0]?.id }),
    text: [
      withTrackedLinks(account, withValues(account, -owner_id, withSource(account, item))),
      erid && `Реклама. erid: ${erid}`,
    ]
      .filter(Boolean)
      .join('\n\n'),
    attachments: attachmentsAtVk(account, owner_id, item.post_attachments),
    marked_as_ads: item.is_ad ? 1 : 0,
    ...(item.close_comments && { comments_disabled: 1 }),
    ...(item.copyright && {
      copyright: { link: item.copyright, name: item.copyright, type: 'link' },
    }),
  });
  if (item.auto_comment_text) {
    // Written in the community's name, since `from_id` is the wall's owner.
    addComment(vk, { owner_id, post_id: id, from_id: owner_id, text: item.auto_comment_text });
  }
  // `withStats` and the removal from the wall find the post by exactly this form, such as `-7_42`.
  const vk_post_id = `${owner_id}_${id}`;
  // Comes after the post because the story is given its id. If the story fails, the item still
  // counts as sent and the error stands in `story_error`.
  const story = item.story_enabled && publishStory(account, item, entry.group_id, vk_post_id);
  return { ...sent, erid, vk_post_id, story_error: story ? story.error : null };
}

/** The source lines that users have written themselves, by post. The garage's records don't show them. */
const getSourceLines = perAccount(() => new Map<string, string | null>());

export function setSourceLine(account: Account, { id }: GarageItem, line?: string | null) {
  // `undefined` keeps the stored line, while `null` replaces it and brings back the template of
  // the settings.
  if (line !== undefined) getSourceLines(account).set(id, line);
}

function withSource(account: Account, item: GarageItem) {
  const text = item.post_text ?? '';
  if (!item.include_source || !item.source_url) return text;
  const { source_template, vk_source_template } = getSettings(account);
  const template = isVkPostLink(item.source_url) ? vk_source_template : source_template;
  // The posts of a series share the line of the first.
  const line = (getSourceLines(account).get(item.parent_id ?? item.id) ?? template)
    .replace('{url}', item.source_url)
    .replace('{group}', item.source_group_name ?? '');
  // With the template «Источник: {url}» the text «Выставка» gets a blank line and then the source
  // with its link.
  return [text, line].filter(Boolean).join('\n\n');
}
