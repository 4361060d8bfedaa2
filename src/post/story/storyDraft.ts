import type { GarageItem } from '@/records/garage';
import type { PostAttachment } from '@/records/postFields';
import { buildStorySummary, defaultStoryTitle, validateLinkUrl } from './storyText';

/**
 * A story's settings as they are typed, in the fields of its post. No title (null) stands for the one that
 * follows the post's text, no photo for the first one.
 */
export type StoryDraft = Pick<
  GarageItem,
  'story_title' | 'story_link_text' | 'story_photo_url' | 'story_link_enabled' | 'story_link_url'
>;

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

export const storyPhotos = (attachments: readonly PostAttachment[]): StoryPhoto[] =>
  attachments.flatMap(({ type, url }) => (type === 'photo' && url ? { url } : []));

/** The photo that the story will show. */
export const storyPhotoOf = ({ story_photo_url }: StoryDraft, photos: readonly StoryPhoto[]) =>
  (photos.find(({ url }) => url === story_photo_url) ?? photos[0])?.url ?? null;

/** The title that the story will have. */
export const storyTitleOf = ({ story_title }: StoryDraft, text: string | null) =>
  story_title?.trim() || defaultStoryTitle(text);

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
