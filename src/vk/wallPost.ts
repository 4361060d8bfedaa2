import { z } from 'zod';
import { lazyObject } from '@/records/lazyObject';
import { counter, list, optional, whole, words } from './vkFields';

const PictureSchema = lazyObject(() => ({ url: z.string(), width: whole(), height: whole() }));
export type VkPicture = z.output<typeof PictureSchema>;

const PhotoSchema = lazyObject(() => ({
  id: whole(),
  owner_id: whole(),
  access_key: optional(z.string()),
  sizes: list(PictureSchema),
}));
export type VkPhoto = z.output<typeof PhotoSchema>;

const VideoSchema = lazyObject(() => ({
  id: whole(),
  owner_id: whole(),
  access_key: optional(z.string()),
  title: words(),
  duration: whole(),
  image: optional(list(PictureSchema)),
  first_frame: optional(list(PictureSchema)),
}));
export type VkVideo = z.output<typeof VideoSchema>;

/** Other kinds keep VK's own record under the name of their `type`. */
export const VkAttachmentSchema = z.lazy(() =>
  z.looseObject({
    type: z.string(),
    photo: optional(PhotoSchema),
    video: optional(VideoSchema),
  }),
);
export type VkAttachment = z.output<typeof VkAttachmentSchema>;

const writing = () => ({
  id: z.int(),
  owner_id: z.int(),
  from_id: whole(),
  /** In Unix seconds. */
  date: whole(),
  text: words(),
  attachments: list(VkAttachmentSchema),
});

/** A post on a wall, as far as the app reads it. */
export const WallPostSchema = lazyObject(() => ({
  ...writing(),
  signer_id: optional(z.int()),
  is_pinned: optional(z.literal(1)),
  is_deleted: optional(z.boolean()),
  comments_disabled: optional(z.literal(1)),
  copy_history: list(z.object(writing())),
  likes: counter(),
  comments: z
    .object({ count: whole(), can_open: optional(z.int()), can_close: optional(z.int()) })
    .catch({ count: 0 }),
  reposts: counter(),
  views: optional(z.object({ count: whole() })),
}));
export type WallPost = z.output<typeof WallPostSchema>;
export type RepostedPost = WallPost['copy_history'][number];

export type PostRef = { owner_id: number; id: number };

/** Names a post among all walls: numbers repeat from wall to wall. */
export const postKey = ({ owner_id, id }: PostRef) => `${owner_id}_${id}`;

export const areCommentsClosed = ({ comments_disabled, comments }: WallPost) =>
  comments_disabled === 1 || comments.can_open === 1;
