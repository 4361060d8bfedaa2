import { pickOrdDraftFields, trimOrdTexts } from '@/post/ads/ordDraftFields';
import { type PostStory, toSentStory } from '@/post/story/storyDraft';
import { flagsFromTarget } from '@/post/story/storyTarget';
import type { PostAttachment } from '@/records/posts/postFields';
import type { ChannelCreate, PostCreate } from '@/records/posts/posts';
import { type EditorOptions, newEditorOptions } from '../draft/composerDraft';

export type PostPayloadInput = EditorOptions & {
  text: string;
  attachments: PostAttachment[];
  /** The community's id in VK. */
  targetId: string;
  immediate: boolean;
  /** Seconds until the scheduled publication; 0 without a timer. */
  delaySeconds: number;
  includeSource: boolean;
  sourceUrl: string | null;
  /** The source line, if the user has edited it. */
  sourceTemplate: string | null;
  sourceGroupName: string | null;
};

export type PostPayload = PostCreate & { channels: [ChannelCreate] };

const trimmedOrNull = (text: string | null) => text?.trim() || null;

/** The body of the request that publishes a draft or saves it to the garage. */
export function buildPostPayload(input: PostPayloadInput): PostPayload {
  const isStoryOnly = input.story.story_only === true;
  const isAd = input.is_ad && !isStoryOnly;
  const sourceUrl = trimmedOrNull(input.sourceUrl);
  return {
    text: input.text.trim(),
    attachments: input.attachments,
    channels: [
      {
        type: 'portal',
        target_id: input.targetId,
        include_source: !isStoryOnly && input.includeSource && sourceUrl !== null,
        post_immediately: input.immediate,
        delay_seconds: input.delaySeconds,
      },
    ],
    source_url: sourceUrl,
    source_template: input.sourceTemplate,
    source_group_name: input.sourceGroupName,
    ...wallOptions(input),
    // An ad is published without a story.
    ...storyFields(isAd ? { ...input.story, ...flagsFromTarget('wall') } : input.story),
    ...(isAd && {
      ord_advertiser_type: 'ip',
      ord_self_promotion: false,
      ...trimOrdTexts(pickOrdDraftFields(input)),
    }),
  };
}

/** Story settings that don't apply to the chosen target are left out, but stay in the draft. */
function storyFields(typed: PostStory): PostStory {
  const story = toSentStory(typed);
  // The button of a post's story leads to the post.
  if (!story.story_only) Object.assign(story, { story_link_enabled: true, story_link_url: null });
  return story.story_enabled ? story : { ...story, story_title: null, story_photo_url: null };
}

/** Options that only a post on the wall has, not a story. */
function wallOptions(input: PostPayloadInput) {
  const unset = newEditorOptions();
  const given = input.story.story_only ? unset : input;
  const names = Object.keys(unset) as (keyof EditorOptions)[];
  const { story, copyrightEnabled, autoCommentEnabled, ...fields } = Object.fromEntries(
    names.map((name) => [name, given[name]]),
  ) as EditorOptions;
  const { auto_comment_text, auto_comment_attachments } = fields;
  return {
    ...fields,
    close_comments: fields.close_comments || autoCommentEnabled,
    auto_comment_text: autoCommentEnabled ? trimmedOrNull(auto_comment_text) : null,
    auto_comment_attachments:
      autoCommentEnabled && auto_comment_attachments?.length ? auto_comment_attachments : null,
    copyright: copyrightEnabled ? trimmedOrNull(fields.copyright) : null,
    watermark_text: trimmedOrNull(fields.watermark_text),
  };
}
