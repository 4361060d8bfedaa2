import type { GarageItem } from '@/records/posts/garage';
import type { PostAttachment } from '@/records/posts/postFields';
import {
  AD_NOTICE,
  flagsFromTarget,
  PHOTOS_GONE_NOTICE,
  type StoryFlags,
  targetFromFlags,
} from './storyTarget';
import { buildStorySummary, defaultStoryTitle, validateLinkUrl } from './storyText';

/**
 * A story's settings as they are typed, in the fields of its post. No title (null) stands for the one that
 * follows the post's text, no photo for the first one.
 */
export type StoryDraft = Pick<
  GarageItem,
  'story_title' | 'story_link_text' | 'story_photo_url' | 'story_link_enabled' | 'story_link_url'
>;

/** With where the post goes. */
export type PostStory = StoryDraft & StoryFlags;

/** Of a post that has none yet. */
export const newStory: PostStory = {
  story_enabled: false,
  story_only: false,
  story_title: null,
  story_link_text: 'read',
  story_photo_url: null,
  story_link_enabled: true,
  story_link_url: null,
};

export type StoryPhoto = { url: string };

export const storyDraftOf = ({
  story_title,
  story_link_text,
  story_photo_url,
  story_link_enabled,
  story_link_url,
}: StoryDraft): StoryDraft => ({
  story_title,
  story_link_text,
  story_photo_url,
  story_link_enabled,
  story_link_url,
});

/** As the service keeps them. */
export function cleanStory<Story extends StoryDraft>(story: Story): Story {
  const { story_title, story_photo_url, story_link_enabled, story_link_url } = story;
  return {
    ...story,
    story_title: story_title?.trim() || null,
    story_photo_url: story_photo_url || null,
    story_link_url: (story_link_enabled && cleanAddress(story_link_url)) || null,
  };
}

/** The service knows the scheme in small letters only. */
const cleanAddress = (address: string | null) =>
  address?.trim().replace(/^https?/i, (scheme) => scheme.toLowerCase());

/** Why the address behind the button can't be kept; null when it can, or when there is none. */
export function linkProblem({ story_link_enabled, story_link_url }: StoryDraft): string | null {
  return story_link_enabled && story_link_url?.trim() ? validateLinkUrl(story_link_url) : null;
}

/** Why a post can't be kept with this story. Beside a post the button leads there. */
export function storyProblem(story: PostStory): string | null {
  const problem = story.story_only ? linkProblem(story) : null;
  return problem && `Кнопка истории: ${problem}`;
}

/** What the service does not have yet; an address that can't be kept waits until it is mended. */
export function storyChanges(story: StoryDraft, stored: StoryDraft): Partial<StoryDraft> {
  const changed = Object.entries(cleanStory(story)).filter(
    ([name, value]) =>
      value !== stored[name as keyof StoryDraft] &&
      !(name === 'story_link_url' && linkProblem(story)),
  );
  return Object.fromEntries(changed);
}

export const storyPhotos = (attachments: readonly PostAttachment[]): StoryPhoto[] =>
  attachments.flatMap(({ type, url }) => (type === 'photo' && url ? { url } : []));

/** The photo that the story will show. */
export const storyPhotoOf = ({ story_photo_url }: StoryDraft, photos: readonly StoryPhoto[]) =>
  (photos.find(({ url }) => url === story_photo_url) ?? photos[0])?.url ?? null;

/** What has to change in a story with its post's photos, or when the post becomes an ad; and why. */
export function fitStory(
  story: PostStory,
  { attachments, isAd }: { attachments: readonly PostAttachment[]; isAd: boolean },
): { changes: Partial<PostStory>; notice: string | null } {
  const photos = storyPhotos(attachments);
  const { story_photo_url } = story;
  const isPhotoGone = story_photo_url && !photos.some(({ url }) => url === story_photo_url);
  const changes = isPhotoGone ? { story_photo_url: null } : {};
  const hasStory = targetFromFlags(story) !== 'wall';
  if (!hasStory || (photos.length > 0 && !isAd)) return { changes, notice: null };
  const notice = photos.length > 0 ? AD_NOTICE : PHOTOS_GONE_NOTICE;
  return { changes: { ...changes, ...flagsFromTarget('wall') }, notice };
}

/** The title that the story will have. */
export const storyTitleOf = ({ story_title }: StoryDraft, text: string | null) =>
  story_title?.trim() || defaultStoryTitle(text);

/** The same for one published by hand, which can do without: then its title has been emptied. */
export const titleByHand = (story: StoryDraft, text: string | null) =>
  (story.story_title === null ? defaultStoryTitle(text) : story.story_title.trim()) || null;

export const summaryOf = (
  story: StoryDraft,
  photos: readonly StoryPhoto[],
  text: string | null,
): string =>
  buildStorySummary({
    photos,
    photoUrl: story.story_photo_url,
    title: storyTitleOf(story, text),
    linkText: story.story_link_text,
  });
