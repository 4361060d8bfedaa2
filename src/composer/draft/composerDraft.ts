import { isSameCommunity } from '@/core/community/communityIds';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import {
  ORD_EDITABLE_KEYS,
  type OrdDraftFields,
  pickOrdDraftFields,
} from '@/post/ads/ordDraftFields';
import {
  isSwitch,
  type NewPostOption,
  newPostOptions,
  postSwitches,
  type SwitchKey,
} from '@/post/options/optionDefinitions';
import { type PostTimer, toTimer } from '@/post/options/postTimer';
import { fitStory, newStory, type PostStory, toStoryDraft } from '@/post/story/storyDraft';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import type { PostAttachment } from '@/records/posts/postFields';
import { vkRefToOwnerId } from '@/text/links/vkRefs';

type NewSwitch = Extract<NewPostOption, SwitchKey>;

/** The options of the post, named like the fields of its record. */
export type EditorOptions = Required<
  Pick<
    GarageUpdate,
    | NewSwitch
    | 'auto_comment_attachments'
    | 'auto_comment_text'
    | 'copyright'
    | 'geo_lat'
    | 'geo_lng'
    | 'photo_layout'
    | 'watermark_text'
  >
> &
  OrdDraftFields & {
    copyrightEnabled: boolean;
    autoCommentEnabled: boolean;
    story: PostStory;
  };

/** An open draft without its text, which is kept apart because it changes with every key press. */
export type ComposerDraft = PostTimer & {
  attachments: PostAttachment[];
  sourceUrl: string | null;
  /** The community or person that the post was taken from. */
  authorName: string | null;
  includeSource: boolean;
  /** The source line, if the user has edited it; null means the account's template. */
  sourceText: string | null;
  scheduleEnabled: boolean;
  scheduleText: string;
  replacePrevious: boolean;
  editorOptions: EditorOptions;
};

/** All off; null means the setting of the community. */
const newSwitches = () =>
  Object.fromEntries(
    newPostOptions.filter(isSwitch).map((key) => [key, postSwitches[key].isOn ? null : false]),
  ) as Pick<EditorOptions, NewSwitch>;

export const newEditorOptions = (): EditorOptions => ({
  ...newSwitches(),
  copyrightEnabled: false,
  copyright: '',
  watermark_text: '',
  geo_lat: null,
  geo_lng: null,
  autoCommentEnabled: false,
  auto_comment_text: '',
  auto_comment_attachments: [],
  photo_layout: null,
  story: newStory,
});

/** The options of a stored post, for a new one that takes its place: an ad must not lose its mark. */
export function toEditorOptions(post: GarageItem): EditorOptions {
  const unset = newEditorOptions();
  const names = [...Object.keys(unset), ...(post.is_ad ? ORD_EDITABLE_KEYS : [])];
  const stored = Object.entries(post).filter(
    ([name, value]) => value !== null && names.includes(name),
  );
  const options: EditorOptions = { ...unset, ...Object.fromEntries(stored) };
  const { story_enabled, story_only } = post;
  return {
    ...options,
    copyrightEnabled: Boolean(options.copyright),
    autoCommentEnabled: Boolean(
      options.auto_comment_text || options.auto_comment_attachments?.length,
    ),
    story: { story_enabled, story_only, ...toStoryDraft(post) },
  };
}

export const newDraft = (): ComposerDraft => ({
  attachments: [],
  sourceUrl: null,
  authorName: null,
  includeSource: true,
  sourceText: null,
  ...toTimer(),
  scheduleEnabled: false,
  scheduleText: '',
  replacePrevious: false,
  editorOptions: newEditorOptions(),
});

/** Whether the source is the very community that the post is for. */
function isOwnSource({ sourceUrl = '', groupId }: CreativityDraft): boolean {
  const owner = vkRefToOwnerId(sourceUrl);
  return owner !== null && owner < 0 && isSameCommunity(String(-owner), groupId);
}

/** Puts what another screen has passed on into the draft. */
export function applyInitialDraft(draft: ComposerDraft, initial: CreativityDraft): ComposerDraft {
  const attachments: PostAttachment[] = [
    ...(initial.attachments ?? []).map((each) =>
      typeof each === 'string' ? { type: 'photo' as const, url: each } : each,
    ),
    ...(initial.videoAttachments ?? []).map((video) => ({ type: 'video' as const, ...video })),
  ];
  return {
    ...draft,
    attachments: attachments.length > 0 ? attachments : draft.attachments,
    sourceUrl: initial.sourceUrl || draft.sourceUrl,
    authorName: initial.authorName || draft.authorName,
    includeSource: initial.includeSource !== false && !isOwnSource(initial),
  };
}

/** Adjusts the story to the draft: without photos there is none. `notice` tells the user why. */
export function withFittingStory(draft: ComposerDraft): [ComposerDraft, notice: string | null] {
  const { editorOptions } = draft;
  const { changes, notice } = fitStory(editorOptions.story, {
    attachments: draft.attachments,
    isAd: editorOptions.is_ad,
  });
  if (Object.keys(changes).length === 0) return [draft, notice];
  const story = { ...editorOptions.story, ...changes };
  return [{ ...draft, editorOptions: { ...editorOptions, story } }, notice];
}

export const applyInitialTime = (draft: ComposerDraft, initial: CreativityDraft): ComposerDraft =>
  initial.scheduleEnabled
    ? { ...draft, ...toTimer(initial.scheduledAt), timerEnabled: true }
    : draft;

/** Whether a post has been begun, not only some of its options. */
export function hasPost(text: string, { attachments, editorOptions }: ComposerDraft): boolean {
  const hasRequisites = Object.values(pickOrdDraftFields(editorOptions)).some(Boolean);
  return text.trim() !== '' || attachments.length > 0 || editorOptions.is_ad || hasRequisites;
}

/** Whether the draft holds anything worth keeping. */
export function hasContent(text: string, draft: ComposerDraft): boolean {
  const { auto_comment_text, auto_comment_attachments, copyright, watermark_text } =
    draft.editorOptions;
  const typed = [draft.scheduleText, auto_comment_text, copyright, watermark_text];
  const hasOptions = auto_comment_attachments?.length || typed.some((each) => each?.trim());
  return hasPost(text, draft) || Boolean(hasOptions);
}
