import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { fitStory, newStory, type PostStory } from '@/post/story/storyDraft';
import type { PhotoLayout, PostAttachment } from '@/records/posts/postFields';
import { defaultFutureLocal, toDatePart, toTimePart } from '@/ui/format/scheduleDates';
import type { OrdDraftFields } from './ordDraftFields';

/** The options of the post. */
export type EditorOptions = {
  copyrightEnabled: boolean;
  copyright: string;
  closeComments: boolean;
  muteNotifications: boolean;
  signed: boolean;
  /** Null means the community's setting, as an empty `wmText` does. */
  wmEnabled: boolean | null;
  wmText: string;
  geoLat: number | null;
  geoLng: number | null;
  autoCommentEnabled: boolean;
  autoCommentText: string;
  autoCommentAttachments: PostAttachment[];
  /** Null means the account's setting. */
  photoLayout: PhotoLayout | null;
  story: PostStory;
};

/** An open draft without its text, which is kept apart because it changes with every key press. */
export type ComposerDraft = {
  attachments: PostAttachment[];
  sourceUrl: string | null;
  /** The community or person that the post was taken from. */
  authorName: string | null;
  includeSource: boolean;
  /** The source line, if the user has edited it; null means the account's template. */
  sourceText: string | null;
  timerEnabled: boolean;
  /** Local: "2026-03-04" and "15:00". */
  dateStr: string;
  timeStr: string;
  scheduleEnabled: boolean;
  scheduleText: string;
  replacePrevious: boolean;
  isAd: boolean;
  ordFields: OrdDraftFields;
  editorOptions: EditorOptions;
};

export const newEditorOptions = (): EditorOptions => ({
  copyrightEnabled: false,
  copyright: '',
  closeComments: false,
  muteNotifications: false,
  signed: false,
  wmEnabled: null,
  wmText: '',
  geoLat: null,
  geoLng: null,
  autoCommentEnabled: false,
  autoCommentText: '',
  autoCommentAttachments: [],
  photoLayout: null,
  story: newStory,
});

export const newDraft = (): ComposerDraft => ({
  attachments: [],
  sourceUrl: null,
  authorName: null,
  includeSource: true,
  sourceText: null,
  timerEnabled: false,
  ...defaultFutureLocal(),
  scheduleEnabled: false,
  scheduleText: '',
  replacePrevious: false,
  isAd: false,
  ordFields: {},
  editorOptions: newEditorOptions(),
});

/** Puts what another screen has passed on into the draft. */
export function applyInitialDraft(draft: ComposerDraft, initial: CreativityDraft): ComposerDraft {
  const attachments: PostAttachment[] = [
    ...(initial.attachments ?? []).map((url) => ({ type: 'photo' as const, url })),
    ...(initial.videoAttachments ?? []).map((video) => ({ type: 'video' as const, ...video })),
  ];
  return {
    ...draft,
    attachments: attachments.length > 0 ? attachments : draft.attachments,
    sourceUrl: initial.sourceUrl || draft.sourceUrl,
    authorName: initial.authorName || draft.authorName,
  };
}

/** Adjusts the story to the draft: without photos there is none. `notice` tells the user why. */
export function withFittingStory(draft: ComposerDraft): [ComposerDraft, notice: string | null] {
  const { editorOptions } = draft;
  const { changes, notice } = fitStory(editorOptions.story, draft);
  if (Object.keys(changes).length === 0) return [draft, notice];
  const story = { ...editorOptions.story, ...changes };
  return [{ ...draft, editorOptions: { ...editorOptions, story } }, notice];
}

export function applyInitialTime(draft: ComposerDraft, initial: CreativityDraft): ComposerDraft {
  if (!initial.scheduleEnabled) return draft;
  return {
    ...draft,
    timerEnabled: true,
    dateStr: toDatePart(initial.scheduledAt) || draft.dateStr,
    timeStr: toTimePart(initial.scheduledAt) || draft.timeStr,
  };
}

/** Whether the draft holds anything worth keeping. */
export function hasContent(text: string, draft: ComposerDraft): boolean {
  const { attachments, isAd, ordFields, scheduleText, editorOptions } = draft;
  const { autoCommentText, autoCommentAttachments, copyright, wmText } = editorOptions;
  const typed = [text, scheduleText, autoCommentText, copyright, wmText];
  const lists = [attachments, autoCommentAttachments, Object.keys(ordFields)];
  return isAd || lists.some(({ length }) => length > 0) || typed.some((each) => each.trim());
}
