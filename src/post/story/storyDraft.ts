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
 * The settings of a story as typed, in the fields of its post. `story_title` null means a title taken from the
 * post's text, `story_photo_url` null the first photo.
 */
export type StoryDraft = Pick<
  GarageItem,
  'story_title' | 'story_link_text' | 'story_photo_url' | 'story_link_enabled' | 'story_link_url'
>;

/** With the story's target. */
export type PostStory = StoryDraft & StoryFlags;

/** The settings of a new post. */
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

export const toStoryDraft = ({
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

/** The settings as the service stores them. */
export function normalizeStory<Story extends StoryDraft>(story: Story): Story {
  const { story_title, story_photo_url, story_link_enabled, story_link_url } = story;
  return {
    ...story,
    story_title: story_title?.trim() || null,
    story_photo_url: story_photo_url || null,
    story_link_url: (story_link_enabled && normalizeAddress(story_link_url)) || null,
  };
}

/** The service accepts the scheme only in lower case. */
const normalizeAddress = (address: string | null) =>
  address?.trim().replace(/^https?/i, (scheme) => scheme.toLowerCase());

/** What is wrong with the address of the button, if anything. */
export function linkProblem({ story_link_enabled, story_link_url }: StoryDraft): string | null {
  return story_link_enabled && story_link_url?.trim() ? validateLinkUrl(story_link_url) : null;
}

/**
 * Why a post can't be saved with this story. Only a story without a post has a link address, whose field is hidden
 * for a community without link buttons.
 */
export function storyProblem(story: PostStory, isLinkSupported?: boolean | null): string | null {
  const problem = story.story_only && isLinkSupported !== false ? linkProblem(story) : null;
  return problem && `Кнопка истории. ${problem}`;
}

/** As a new post sends it. A wrong address gets here only from a hidden field. */
export const toSentStory = <Story extends StoryDraft>(story: Story): Story => ({
  ...normalizeStory(story),
  ...(linkProblem(story) && { story_link_url: null }),
});

/** The changes to save. An invalid address isn't sent until it is corrected. */
export function storyChanges(story: StoryDraft, stored: StoryDraft): Partial<StoryDraft> {
  const changed = Object.entries(normalizeStory(story)).filter(
    ([name, value]) =>
      value !== stored[name as keyof StoryDraft] &&
      !(name === 'story_link_url' && linkProblem(story)),
  );
  return Object.fromEntries(changed);
}

export const storyPhotos = (attachments: readonly PostAttachment[]): StoryPhoto[] =>
  attachments.flatMap(({ type, url }) => (type === 'photo' && url ? { url } : []));

/** The chosen photo, by default the first one. */
export const getStoryPhoto = ({ story_photo_url }: StoryDraft, photos: readonly StoryPhoto[]) =>
  (photos.find(({ url }) => url === story_photo_url) ?? photos[0])?.url ?? null;

/** Changes that the story needs after the post's photos have changed, or when the post becomes an ad. */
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

/** The typed title, by default one taken from the post's text. */
export const getStoryTitle = ({ story_title }: StoryDraft, text: string | null) =>
  story_title?.trim() || defaultStoryTitle(text);

/** All that readers get to see of a post with this story. */
export const getPublishedText = (text: string | null, story: PostStory): string =>
  [!story.story_only && text, story.story_enabled && getStoryTitle(story, text)]
    .filter(Boolean)
    .join('\n');

/** The community's own first comment under a post with this story. */
export const getPublishedComment = (comment: string | null, { story_only }: PostStory) =>
  story_only ? null : comment;

/** For a story published by hand: here an emptied title means none. */
export const getManualStoryTitle = (story: StoryDraft, text: string | null) =>
  (story.story_title === null ? defaultStoryTitle(text) : story.story_title.trim()) || null;

/** Empty for a post without a story: editors ask at every key press, and a long text takes a while to search. */
export const summarizeStory = (
  story: PostStory,
  photos: readonly StoryPhoto[],
  text: string | null,
): string =>
  targetFromFlags(story) === 'wall'
    ? ''
    : buildStorySummary({
        photos,
        photoUrl: story.story_photo_url,
        title: getStoryTitle(story, text),
        linkText: story.story_link_text,
      });
