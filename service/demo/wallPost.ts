import { type KeptPost, unixTime } from '../vk/vkRecords';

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
