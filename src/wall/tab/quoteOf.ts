import type { WallPost } from '@/records/vk/vk';
import { quoteText } from '@/text/quoteText';
import { getPostKey } from '@/vk/wallPost';

/** The post's first words, or its address when it has none. */
export const quoteOf = (post: WallPost) => quoteText(post.text) || `wall${getPostKey(post)}`;
