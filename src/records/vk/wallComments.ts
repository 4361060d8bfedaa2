import { isVkId, objects, recordReader, texts } from '@/records/recordReader';

type CommentAttachment = {
  /** "photo", "video", "sticker" or any other of VK's kinds. */
  type: string;
  /** Absolute, or relative to the service. */
  url?: string | null;
  preview_url?: string | null;
  owner_id?: number | null;
  video_id?: number | null;
  /** A new post attaches the same media by this reference. */
  vk_ref?: string | null;
  title?: string | null;
};

/** A recent comment in one of the account's communities. */
export type WallCommentRecord = {
  comment_id: number;
  post_id: number;
  group_id: string | null;
  /** Negative for a community. */
  from_id: number;
  author_first_name: string;
  author_last_name: string;
  author_photo_url: string | null;
  text: string;
  /** In Unix seconds. */
  date: number;
  likes_count: number;
  attachments: CommentAttachment[];
};

export const readWallComment = recordReader<WallCommentRecord>(
  ({ comment_id, post_id }) => isVkId(comment_id) && isVkId(post_id),
  {
    comment_id: 0,
    post_id: 0,
    group_id: (value) => (value ? String(value) : null),
    from_id: 0,
    author_first_name: '',
    author_last_name: '',
    author_photo_url: null,
    text: '',
    date: 0,
    likes_count: 0,
    attachments: objects<CommentAttachment>(),
  },
);

/** A comment under any VK post. */
export type PostCommentRecord = {
  comment_id: number;
  from_id: number;
  author_name: string;
  author_photo_url: string | null;
  date: number;
  text: string;
  photos: string[];
  sticker_url: string | null;
  likes: number;
  /** It answers another comment. */
  is_reply: boolean;
};

export const readPostComment = recordReader<PostCommentRecord>(
  ({ comment_id }) => isVkId(comment_id),
  {
    comment_id: 0,
    from_id: 0,
    author_name: '',
    author_photo_url: null,
    date: 0,
    text: '',
    photos: texts,
    sticker_url: null,
    likes: 0,
    is_reply: false,
  },
);
