import type { WallPost } from '@/records/vk/vk';
import { quoteText } from '@/text/quoteText';
import { getPostKey } from '@/vk/wallPost';

/** The post's first words, or its id if it has no text. */
export const quotePost = (post: WallPost) => quoteText(post.text) || `wall${getPostKey(post)}`;
