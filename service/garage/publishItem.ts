import type { GarageItem } from '@/records/posts/garage';
import type { PostAttachment } from '@/records/posts/postFields';
import type { VkAttachment } from '@/records/vk/vk';
import { absoluteAddress } from '../pictures/pictures';
import { publishStory } from '../posts/stories';
import { settingsOf } from '../settings';
import { attachmentOf } from '../vk/media';
import { vkOf } from '../vk/vkOf';
import { unixTime } from '../vk/vkRecords';
import type { Account } from '../world';

/** Puts the item on its community's wall, or says why it could not go there. */
export function publishItem(account: Account, item: GarageItem): Partial<GarageItem> {
  const { vk_token, vk_token_invalid_at, groups } = settingsOf(account);
  const entry = groups.find(({ group_id }) => group_id === item.target_group);
  const failed = (fail_reason: string) => ({ status: 'failed', fail_reason }) as const;
  if (!entry) return failed('Сообщество не выбрано или больше не подключено');
  if (!vk_token || vk_token_invalid_at) return failed('Нужно заново войти в VK');

  const sent: Partial<GarageItem> = {
    status: 'sent',
    scheduled_at: new Date().toISOString(),
    fail_reason: null,
    sent_to: [entry.display_name],
  };
  if (item.story_only) {
    const { ok, error } = publishStory(account, item, entry.group_id, null);
    return ok ? { ...sent, story_error: null } : failed(error ?? 'История не вышла');
  }

  const vk = vkOf(account);
  const owner_id = -(communityNumber(account, entry.group_id) ?? 0);
  const id = Math.max(0, ...vk.posts.map((post) => post.id)) + 1;
  vk.posts.push({
    id,
    owner_id,
    from_id: owner_id,
    ...(item.signed && { signer_id: vk.people[0]?.id }),
    date: unixTime(),
    text: withSource(account, item),
    attachments: item.post_attachments.map(
      (attachment, index) =>
        (attachment.vk_ref && attachmentOf(account, attachment.vk_ref)) ||
        onWall(attachment, owner_id, id * 10 + index),
    ),
    post_type: 'post',
    marked_as_ads: item.is_ad ? 1 : 0,
    ...(item.close_comments && { comments_disabled: 1 }),
    ...(item.copyright && {
      copyright: { link: item.copyright, name: item.copyright, type: 'link' },
    }),
    likes: { count: 0, user_likes: 0, can_like: 1 },
    reposts: { count: 0 },
    views: { count: 0 },
  });
  const vk_post_id = `${owner_id}_${id}`;
  const story = item.story_enabled && publishStory(account, item, entry.group_id, vk_post_id);
  return { ...sent, vk_post_id, story_error: story ? story.error : null };
}

export const communityNumber = (account: Account, group_id: string) =>
  vkOf(account).communities.find(({ id, screen_name }) =>
    [String(id), screen_name].includes(group_id),
  )?.id ??
  (Number(group_id) || undefined);

function withSource(account: Account, item: GarageItem) {
  const text = item.post_text ?? '';
  if (!item.include_source || !item.source_url) return text;
  const { source_template, vk_source_template } = settingsOf(account);
  const line = (item.source_group_name ? vk_source_template : source_template)
    .replace('{url}', item.source_url)
    .replace('{group}', item.source_group_name ?? '');
  return `${text}\n\n${line}`;
}

/** An attachment as VK shows it on the wall. */
export function onWall(
  { type, url = '', title = '', ext = 'file' }: PostAttachment,
  owner_id: number,
  id: number,
): VkAttachment {
  const address = absoluteAddress(url);
  const size = { url: address, width: 1200, height: 800 };
  const media = { id, owner_id, date: unixTime() };
  switch (type) {
    case 'photo': {
      const sizes = [{ type: 'w', ...size }];
      const photo = { ...media, album_id: -7, text: '', has_tags: false, sizes };
      return { type, photo };
    }
    case 'video':
      return { type, video: { ...media, title, duration: 30, image: [size] } };
    case 'link':
      return { type, link: { url, title, caption: '', description: '' } };
    case 'doc':
      return { type, doc: { ...media, title, ext, size: 48_213, type: 1, url: address } };
    default:
      return { type, [type]: { ...media, title } };
  }
}
