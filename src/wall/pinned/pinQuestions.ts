import { withCommunity } from '@/post/group/withCommunity';
import type { Question } from '@/ui/showConfirm';
import type { CommunityPost } from '../data/communityPost';
import { getLostParts } from './pinnedPost';

/** Empty if the account has only one community. */
type GroupName = string | false | undefined;

const createRenewalWarning = (lost: string[]) => `Авто-обновление не сохранит: ${lost.join(', ')}.`;

/**
 * The confirmation before a new post is pinned. `old` is the currently pinned one, `lostByRenewal` names what
 * the server's renewals won't keep of the new one.
 */
export function createReplaceQuestion(
  old: CommunityPost | undefined,
  name: GroupName,
  lostByRenewal: string[],
): Question {
  const title = 'Обновить закреп?';
  const warnings = lostByRenewal.length > 0 ? [createRenewalWarning(lostByRenewal)] : [];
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

/** The confirmation before renewals are switched on for a post that would lose something by them. */
export const createRenewalQuestion = (lost: string[]): Question => ({
  title: 'Включить авто-обновление?',
  message: createRenewalWarning(lost),
  yes: 'Включить',
});

export const createDeleteQuestion = (name: GroupName): Question => ({
  title: 'Удалить закреп?',
  message: withCommunity('Запись будет удалена со стены.', name),
  yes: 'Удалить',
  isDestructive: true,
});
