import { withCommunity } from '@/post/group/withCommunity';
import type { Question } from '@/ui/showConfirm';
import type { CommunityPost } from '../data/communityPost';
import { lostAttachments } from './pinnedPost';

/** Of the community, where there are several. */
type Name = string | false | undefined;

/** Asked before a new pin goes out in the place of `old`. */
export function replaceQuestion(old: CommunityPost | undefined, name: Name): Question {
  const title = 'Обновить закреп?';
  if (!old) {
    const message = 'Новая запись будет опубликована и закреплена (без уведомления подписчиков).';
    return { title, message: withCommunity(message, name), yes: 'Закрепить' };
  }
  const lost = lostAttachments(old.attachments);
  const loss = lost.length > 0 ? `\n\nНа новый закреп не перейдёт: ${lost.join(', ')}.` : '';
  const message = `Выйдет новый закреп без уведомления подписчиков, старый удалится после него.${loss}`;
  return { title, message: withCommunity(message, name), yes: 'Обновить' };
}

export const deleteQuestion = (name: Name): Question => ({
  title: 'Удалить закреп?',
  message: withCommunity('Запись будет удалена со стены.', name),
  yes: 'Удалить',
  isDestructive: true,
});
