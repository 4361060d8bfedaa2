import { withCommunity } from '@/post/group/withCommunity';
import type { Question } from '@/ui/showConfirm';

/** Empty if the account has only one community. */
type GroupName = string | false | undefined;

const createRenewalWarning = (lost: string[]) => `Авто-обновление не сохранит: ${lost.join(', ')}.`;

/**
 * The confirmation before a new post is pinned. `lost` names what the new one won't have of the current one, if
 * there is any, and `lostByRenewal` what the server's renewals won't keep of the new one.
 */
export function createReplaceQuestion(
  lost: string[] | undefined,
  name: GroupName,
  lostByRenewal: string[],
): Question {
  const title = 'Обновить закреп?';
  const warnings = lostByRenewal.length > 0 ? [createRenewalWarning(lostByRenewal)] : [];
  if (!lost) {
    const message = [
      'Новая запись будет опубликована и закреплена (без уведомления подписчиков).',
      ...warnings,
    ].join('\n\n');
    return { title, message: withCommunity(message, name), yes: 'Закрепить' };
  }
  const message = [
    'Выйдет новый закреп без уведомления подписчиков, старый удалится после него.',
    ...(lost.length > 0 ? [`На новый закреп не перейдёт: ${lost.join(', ')}.`] : []),
    ...warnings,
  ].join('\n\n');
  return { title, message: withCommunity(message, name), yes: 'Обновить' };
}

/** The same once a colleague has added something to the current pin that the first question could not name. */
export const createAddedPartsQuestion = (lost: string[]): Question => ({
  title: 'Пост уже изменили',
  message: `Пока вы его правили, во ВКонтакте его дополнили. На новый закреп не перейдёт: ${lost.join(', ')}.`,
  yes: 'Заменить',
  isDestructive: true,
});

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
