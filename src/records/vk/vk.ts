import { z } from 'zod';
import { readableList, wholeNumber } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { toNumber } from '@/records/recordReader';

// VK may leave out any field, so missing ones get an empty value. Only a record without an id is invalid.

const flag = <T extends number>(...values: T[]) => z.preprocess(toNumber, z.literal(values));

const whole = () => wholeNumber().catch(0);
const words = () => z.string().catch('');
const optional = <T extends z.ZodType>(shape: T) => shape.optional().catch(undefined);
const counter = () => z.object({ count: whole() }).catch({ count: 0 });

const PictureSchema = lazyObject(() => ({
  url: z.string(),
  width: whole(),
  height: whole(),
  /** VK's letter for the size of a photo. */
  type: optional(z.string()),
}));
export type VkPicture = z.output<typeof PictureSchema>;

const page = () => ({
  id: wholeNumber(),
  photo_100: optional(z.string()),
  photo_200: optional(z.string()),
  status: optional(z.string()),
  /** Why the page is gone: "deleted" or "banned". */
  deactivated: optional(z.string()),
});

const namedPlace = () => optional(z.object({ title: words() }));

export const VkProfileSchema = lazyObject(() => ({
  ...page(),
  first_name: words(),
  last_name: words(),
  city: namedPlace(),
  country: namedPlace(),
  is_closed: optional(z.boolean()),
  can_access_closed: optional(z.boolean()),
  online: optional(wholeNumber()),
  last_seen: optional(z.object({ time: whole() })),
}));
export type VkProfile = z.output<typeof VkProfileSchema>;

export const VkCommunitySchema = lazyObject(() => ({
  ...page(),
  name: words(),
  members_count: optional(wholeNumber()),
  cover: optional(
    z.object({
      enabled: z.union([z.number(), z.boolean()]),
      images: readableList(PictureSchema),
    }),
  ),
}));
export type VkCommunity = z.output<typeof VkCommunitySchema>;

const PhotoSchema = lazyObject(() => ({
  id: whole(),
  owner_id: whole(),
  access_key: optional(z.string()),
  sizes: readableList(PictureSchema),
}));
export type VkPhoto = z.output<typeof PhotoSchema>;

const VideoSchema = lazyObject(() => ({
  id: whole(),
  owner_id: whole(),
  access_key: optional(z.string()),
  title: words(),
  duration: whole(),
  image: optional(readableList(PictureSchema)),
  first_frame: optional(readableList(PictureSchema)),
  preview: optional(z.object({ photo: z.object({ sizes: readableList(PictureSchema) }) })),
  /** The page that plays the video. */
  player: optional(z.string()),
}));
export type VkVideo = z.output<typeof VideoSchema>;

const StickerSchema = lazyObject(() => ({
  sticker_id: whole(),
  images: optional(readableList(PictureSchema)),
  images_with_background: optional(readableList(PictureSchema)),
}));
export type VkSticker = z.output<typeof StickerSchema>;

/** VK has more kinds than these; their data is in a field named like their `type`. */
export const VkAttachmentSchema = z.lazy(() =>
  z.looseObject({
    type: z.string(),
    photo: optional(PhotoSchema),
    video: optional(VideoSchema),
    sticker: optional(StickerSchema),
  }),
);
export type VkAttachment = z.output<typeof VkAttachmentSchema>;

const writing = () => ({
  id: wholeNumber(),
  from_id: whole(),
  /** In Unix seconds. */
  date: whole(),
  text: words(),
  attachments: readableList(VkAttachmentSchema),
});

const wallWriting = () => ({ ...writing(), owner_id: wholeNumber() });

/** A post on a wall, as far as the app reads it. */
export const WallPostSchema = lazyObject(() => ({
  ...wallWriting(),
  signer_id: optional(wholeNumber()),
  is_pinned: optional(flag(1)),
  is_deleted: optional(z.boolean()),
  comments_disabled: optional(flag(1)),
  marked_as_ads: optional(flag(0, 1)),
  copyright: optional(z.object({ link: words() })),
  topic_id: optional(wholeNumber()),
  /** "55.75 37.61" */
  geo: optional(z.object({ coordinates: z.string() })),
  /** For paid subscribers. */
  donut: optional(z.object({ is_donut: z.boolean(), paid_duration: optional(wholeNumber()) })),
  copy_history: readableList(z.object(wallWriting())),
  likes: counter(),
  comments: z
    .object({
      count: whole(),
      can_open: optional(wholeNumber()),
      can_close: optional(wholeNumber()),
    })
    .catch({ count: 0 }),
  reposts: counter(),
  views: optional(z.object({ count: whole() })),
}));
export type WallPost = z.output<typeof WallPostSchema>;
export type RepostedPost = WallPost['copy_history'][number];

const comment = () => ({
  ...writing(),
  likes: counter(),
  /** The person and the comment that this comment answers. */
  reply_to_user: optional(wholeNumber()),
  reply_to_comment: optional(wholeNumber()),
  /** The last entry is the comment that began the thread. */
  parents_stack: readableList(wholeNumber()),
  /** VK still lists a deleted comment that has answers, but without text and author. */
  deleted: optional(z.boolean()),
});

/** A comment under a post, with the beginning of its thread. */
export const WallCommentSchema = lazyObject(() => ({
  ...comment(),
  thread: z
    .object({ count: whole(), items: readableList(z.object(comment())) })
    .catch({ count: 0, items: [] }),
}));
export type WallComment = z.output<typeof WallCommentSchema>;

const figure = () => z.preprocess(toNumber, z.number()).catch(0);

/** The reach of one post, which VK shows only to administrators. */
export const PostReachStatsSchema = lazyObject(() => ({
  post_id: wholeNumber(),
  reach_total: figure(),
  reach_subscribers: figure(),
  reach_viral: figure(),
  reach_ads: figure(),
  links: figure(),
  to_group: figure(),
  join_group: figure(),
  hide: figure(),
  unsubscribe: figure(),
  report: figure(),
}));
export type PostReachStats = z.output<typeof PostReachStatsSchema>;

/** Whether a conversation is a group chat. Its id is no page of anybody. */
export const isGroupChat = (peerId: number) => peerId > 2_000_000_000;

/** A message between a community and a person, or in a group chat. */
export const VkMessageSchema = lazyObject(() => ({
  ...writing(),
  peer_id: whole(),
  conversation_message_id: whole(),
  /** 1: the community wrote it. */
  out: flag(0, 1).catch(0),
  /** The id that the sender has chosen for it. VK returns it only for the community's own messages. */
  random_id: optional(wholeNumber()),
  fwd_messages: readableList(
    z.object({ from_id: whole(), text: words(), attachments: readableList(VkAttachmentSchema) }),
  ),
})).transform(({ conversation_message_id, ...message }) => ({
  ...message,
  /** Unique within the conversation. The messages of a group chat may all have the same `id` at VK. */
  id: isGroupChat(message.peer_id) ? conversation_message_id : message.id,
}));
export type VkMessage = z.output<typeof VkMessageSchema>;

/** A conversation in the list, with its newest message. */
export const VkConversationSchema = lazyObject(() => ({
  conversation: z.object({
    peer: z.object({ id: wholeNumber() }),
    /** The newest message of the community that the other has read. */
    out_read: whole(),
    unread_count: whole(),
    important: z.boolean().catch(false),
    is_marked_unread: z.boolean().catch(false),
  }),
  last_message: optional(VkMessageSchema),
}));

/** What messages carry besides photos, videos and stickers; each kind has a few of these fields. */
export const VkMediaSchema = lazyObject(() => ({
  owner_id: whole(),
  id: whole(),
  url: words(),
  title: words(),
  caption: words(),
  question: words(),
  /** In seconds. */
  duration: whole(),
  link_mp3: words(),
  link_ogg: words(),
  thumb_photo: words(),
  thumb_256: words(),
  thumb_96: words(),
  size: whole(),
  price: optional(z.object({ text: words() })),
  photo: optional(PhotoSchema),
}));
export type VkMedia = z.output<typeof VkMediaSchema>;

/** A post or comment that is attached to a message. */
export const VkSharedPostSchema = lazyObject(() => ({
  from_id: whole(),
  owner_id: whole(),
  text: words(),
  attachments: readableList(VkAttachmentSchema),
}));
