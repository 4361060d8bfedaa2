import type { PostAttachment } from '@/records/posts/postFields';

/** The content with which any screen can open the composer for a new post. */
export type CreativityDraft = {
  /** The id of a stored draft that holds the pictures to upload. */
  id?: string;
  text: string;
  /** A photo can be named by its URL alone. */
  attachments?: (string | PostAttachment)[];
  videoAttachments?: { url?: string; title: string; vk_ref: string }[];
  sourceUrl?: string;
  /** Whether the post names its source at first; it does unless this is false. */
  includeSource?: boolean;
  /** The link on the home tab from which the post was opened. */
  link?: string;
  /** The community for which the post was begun, even if another one is active once the composer opens. */
  groupId?: string | null;
  /** The garage that the post is for, as `scopeKey` names it, or "shown": the one on screen. By default the user's own. */
  garage?: string;
  authorName?: string;
  scheduleEnabled?: boolean;
  /** A moment; without a time zone in local time. */
  scheduledAt?: string;
  /** Called when the composer shows this content. The user may decline it to keep the post he is writing. */
  onAccepted?: () => void;
};
