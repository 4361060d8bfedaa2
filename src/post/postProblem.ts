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
};

/** Why a post can't be saved or published as it is, as a text for the user; null if it can. */
export function postProblem({ text, attachments, isStory, needsText }: Post): string | null {
  const tooMany = text.length - POST_TEXT_MAX;
  if (tooMany > 0) {
    const signs = pluralize(tooMany, 'знак', 'знака', 'знаков');
    return `Текст слишком длинный: уберите ${signs}`;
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
export const storedPostProblem = (post: GarageItem): string | null =>
  postProblem({
    text: post.post_text ?? '',
    attachments: post.post_attachments,
    isStory: post.story_only,
  });
