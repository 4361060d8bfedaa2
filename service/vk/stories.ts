/*
 * Keeps an account's stories in an array, with new ones put at the front, and the latest
 * publishing outcome of a garage item in a map beside it. publishStory builds the upload from the
 * item, hands it to uploadStory and stores the outcome, failures included, for storyResult to look
 * up; a direct call of uploadStory stores no outcome. A failed upload is a returned result with ok
 * false, whereas looking up an unknown story id refuses the request with 404. Deletion only stamps
 * a story and leaves it in the array, which the numbering of new stories relies on.
 */
import { z } from 'zod';
import { defaultStoryTitle } from '@/post/story/storyText';
import { utcNow } from '@/records/idsAndTimes';
import type { GarageItem } from '@/records/posts/garage';
import {
  type Story,
  type StoryPublishResult,
  StoryPublishResultSchema,
  StoryReadSchema,
} from '@/records/posts/story';
import { refuse } from '../family';
import { getSettings } from '../settings';
import { withValues } from '../variables';
import { type Account, perAccount } from '../world';
import { communityNumber, getVk } from './getVk';

const getStories = perAccount(({ data }) => z.array(StoryReadSchema).parse(data.stories ?? []));
/** The outcome of publishing a story, by garage item. */
const getResults = perAccount(() => new Map<string, StoryPublishResult>());
export const storyResult = (account: Account, item: GarageItem) => getResults(account).get(item.id);

type Upload = Partial<Pick<Story, 'title' | 'link_text' | 'link_url' | 'photo_url'>> & {
  group_id: string;
  garage_item_id?: string | null;
  vk_post_id?: string | null;
};

export function uploadStory(account: Account, upload: Upload, kind: Story['kind']) {
  const { group_id } = upload;
  const { groups, vk_auth } = getSettings(account);
  const community = groups.find((group) => group.group_id === group_id);
  const result = { group_id, ok: false };
  // Checked before the community, so an account that lacks both hears about the missing right.
  // After a disconnect vk_auth is null, which counts as no right here.
  if (!vk_auth?.scopes?.includes('stories')) {
    const error = 'ВКонтакте не разрешил публиковать истории';
    const hint = 'Войдите в VK заново и разрешите доступ к историям';
    return StoryPublishResultSchema.parse({
      ...result,
      error,
      hint,
      code: 'no_stories_permission',
    });
  }
  if (!community)
    return StoryPublishResultSchema.parse({ ...result, error: 'Сообщество не подключено' });
  // With 3 stories held, the next gets 456239003. The count never shrinks, because deleted stories
  // stay, so two uploads don't share a number.
  const vk_story_id = 456239000 + getStories(account).length;
  // '123' gives -123. A group_id that is not a number gives NaN, which falls back to -1.
  const vk_owner_id = -Number(group_id) || -1;
  const published_at = utcNow();
  getStories(account).unshift(
    StoryReadSchema.parse({
      ...upload,
      vk_owner_id,
      vk_story_id,
      kind,
      published_at,
      expires_at: new Date(Date.now() + 24 * 60 * 60 * 1000).toISOString(),
      stats: { views: { count: 0, state: 'on' } },
      vk_url: `https://vk.com/story${vk_owner_id}_${vk_story_id}`,
    }),
  );
  // The link counts as dropped only if story_link_supported is exactly false; undefined means
  // supported. The kept story holds link_url either way.
  return StoryPublishResultSchema.parse({
    ...result,
    ok: true,
    story_id: String(vk_story_id),
    owner_id: vk_owner_id,
    link_dropped: Boolean(upload.link_url) && community.story_link_supported === false,
  });
}

const getTitle = ({ story_title, post_text }: GarageItem) =>
  story_title ?? defaultStoryTitle(post_text);

/** The story that goes out with a garage item, or instead of it. */
export function publishStory(
  account: Account,
  item: GarageItem,
  group_id: string,
  vk_post_id: string | null,
): StoryPublishResult {
  const photo_url =
    item.story_photo_url ?? item.post_attachments.find(({ type }) => type === 'photo')?.url;
  const upload = {
    group_id,
    garage_item_id: item.id,
    vk_post_id,
    photo_url,
    title: withValues(account, communityNumber(account, group_id), getTitle(item)) || null,
    link_text: item.story_link_text,
    link_url: item.story_link_url,
  };
  const result = photo_url
    ? uploadStory(account, upload, item.story_only ? 'pure' : 'companion')
    : StoryPublishResultSchema.parse({
        group_id,
        ok: false,
        error: 'Для истории нужна картинка',
        code: 'no_photo',
      });
  // The key is the item alone, so publishing one item to two communities leaves the outcome of the
  // later call.
  getResults(account).set(item.id, result);
  return result;
}

export const listStories = (
  account: Account,
  group_id: string | undefined,
  days: string | undefined,
) => {
  // Both times are compared as strings, so utcNow has to write the same UTC form as toISOString.
  // Without days the span is one day; text that is no number makes toISOString throw.
  const since = new Date(Date.now() - Number(days ?? 1) * 24 * 60 * 60 * 1000).toISOString();
  return getStories(account).filter(
    (story) => story.published_at >= since && (!group_id || story.group_id === group_id),
  );
};

const findStory = (account: Account, id: string) =>
  getStories(account).find((each) => each.id === id) ?? refuse(404, 'Истории уже нет');

export function deleteStory(account: Account, id: string) {
  findStory(account, id).deleted_at = utcNow();
}

/** The viewers of a story, which VK tells only while the story runs. */
export function storyViewers(account: Account, id: string) {
  const story = findStory(account, id);
  if (story.deleted_at || story.expires_at <= utcNow()) refuse(409, 'История истекла');
  // At most 11 viewers, taken from the second person on, since the first is the account's own
  // page. With 3 views these are people 1 to 3, and the first and third of them have liked the
  // story.
  const count = Math.min(story.stats.views.count ?? 0, 11);
  return getVk(account)
    .people.slice(1, 1 + count)
    .map(({ id: user_id, first_name, last_name, photo_100 }, index) => {
      return { user_id, first_name, last_name, photo_100, is_liked: index % 2 === 0 };
    });
}
