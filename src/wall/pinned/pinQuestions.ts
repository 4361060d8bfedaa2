import { withCommunity } from '@/post/group/withCommunity';
import type { Question } from '@/ui/showConfirm';
import type { CommunityPost } from '../data/communityPost';
import { getLostParts } from './pinnedPost';

/** Of the community, where there are several. */
type Name = string | false | undefined;

const renewalWarning = (lost: string[]) => `Авто-обновление не сохранит: ${lost.join(', ')}.`;

/** Asked before a new pin goes out in the place of `old`; `lostByRenewal`: what the renewals that follow drop. */
export function replaceQuestion(
  old: CommunityPost | undefined,
  name: Name,
  lostByRenewal: string[],
): Question {
  const title = 'Обновить закреп?';
  const warnings = lostByRenewal.length > 0 ? [renewalWarning(lostByRenewal)] : [];
  if (!old) {
    const message = [
      'Новая запись будет опубликована и закреплена (без уведомления подписчиков).',
      ...warnings,
    ].join('\n\n');
    return { title, message: withCommunity(message, name), yes: 'Закрепить' };
  }
  const lost = getLostParts(old);
  const message = [
    'Выйдет новый закреп без уведомления подписчиков, старый удалится после него.',
    ...(lost.length > 0 ? [`На новый закреп не перейдёт: ${lost.join(', ')}.`] : []),
    ...warnings,
  ].join('\n\n');
  return { title, message: withCommunity(message, name), yes: 'Обновить' };
}

/** Asked before the service is told to renew a pin that has what it would drop. */
export const renewalQuestion = (lost: string[]): Question => ({
  title: 'Включить авто-обновление?',
  message: renewalWarning(lost),
  yes: 'Включить',
});

export const deleteQuestion = (name: Name): Question => ({
  title: 'Удалить закреп?',
  message: withCommunity('Запись будет удалена со стены.', name),
  yes: 'Удалить',
  isDestructive: true,
});
