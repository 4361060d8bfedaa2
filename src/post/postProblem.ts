import type { GarageItem } from '@/records/posts/garage';
import { POST_TEXT_MAX, type PostAttachment } from '@/records/posts/postFields';
import { pluralize } from '@/ui/format/formatNumber';
import { FULL_TEXT, MAX_ATTACHMENTS } from './media/mediaState';

type Post = {
  text: string;
  attachments: readonly PostAttachment[];
  isStory?: boolean;
  /** A new post needs text, an existing one doesn't. */
  needsText?: boolean;
  /** The line with the source as VK gets it below the text. */
  sourceLine?: string | null | false;
};

/** Why a post can't be saved or published as it is, as a text for the user; null if it can. */
export function postProblem(post: Post): string | null {
  const { text, attachments, isStory, needsText, sourceLine } = post;
  const published = sourceLine ? `${text}\n\n${sourceLine}` : text;
  const tooMany = published.length - POST_TEXT_MAX;
  if (tooMany > 0) {
    const what = sourceLine ? 'Текст вместе с источником' : 'Текст';
    const signs = pluralize(tooMany, 'знак', 'знака', 'знаков');
    return `${what} слишком длинный: уберите ${signs}`;
  }
  if (attachments.length > MAX_ATTACHMENTS) return `${FULL_TEXT}: уберите лишние`;
  if (isStory) {
    const hasPhoto = attachments.some(({ type }) => type === 'photo');
    return hasPhoto ? null : 'Для истории нужно фото';
  }
  if (text.trim()) return null;
  if (attachments.length === 0) return 'Пост пуст: напишите текст';
  return needsText ? 'Добавьте текст: без него пост не сохранить' : null;
}

/** The same for a post of the garage. */
export const storedPostProblem = (post: GarageItem, sourceLine: string | null): string | null =>
  postProblem({
    sourceLine,
    text: post.post_text ?? '',
    attachments: post.post_attachments,
    isStory: post.story_only,
  });
