import { type KeptComment, type KeptPost, unixTime } from './vkRecords';

/** A post for an account that brings its own wall: `{ vk: { posts: [wallPost({ … })] } }`. */
export const wallPost = (fields: Partial<KeptPost> & Pick<KeptPost, 'id' | 'owner_id'>) =>
  ({
    from_id: fields.owner_id,
    date: unixTime(60),
    text: '',
    attachments: [],
    post_type: 'post',
    marked_as_ads: 0,
    likes: { count: 0, user_likes: 0, can_like: 1 },
    reposts: { count: 0 },
    views: { count: 0 },
    ...fields,
  }) satisfies KeptPost;

/** A comment under one of them: `{ vk: { posts, comments: [wallComment({ … })] } }`. */
export const wallComment = (
  fields: Partial<KeptComment> & Pick<KeptComment, 'id' | 'owner_id' | 'post_id' | 'from_id'>,
) =>
  ({
    date: unixTime(30),
    text: '',
    attachments: [],
    likes: { count: 0, user_likes: 0, can_like: 1 },
    ...fields,
  }) satisfies KeptComment;

/** The newest post of a community. */
export const findNewestPost = (posts: readonly KeptPost[], group: number) =>
  posts.filter(({ owner_id }) => owner_id === -group).reduce((a, b) => (b.date > a.date ? b : a));
