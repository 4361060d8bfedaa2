import { withCommunity } from '@/post/group/withCommunity';
import { joinSentences } from '@/ui/format/joinSentences';
import type { Question } from '@/ui/showConfirm';

/** Empty if the account has only one community. */
type GroupName = string | false | undefined;

const nameLost = (lost: string[]) => `На новый закреп не перейдёт: ${lost.join(', ')}.`;

const nameLostByRenewal = (lost: string[]) => `Авто-обновление не сохранит: ${lost.join(', ')}.`;

/**
 * The confirmation before a new post is pinned. `lost` names what the new one won't have of the current one, if
 * there is any, `lostByRenewal` what the server's renewals won't keep of the new one, and `personal` says what readers
 * learn from it.
 */
export function createReplaceQuestion(
  lost: string[] | undefined,
  name: GroupName,
  lostByRenewal: string[],
  personal: string,
): Question {
  const what = lost
    ? 'Выйдет новый закреп без уведомления подписчиков, старый удалится после него.'
    : 'Новая запись будет опубликована и закреплена (без уведомления подписчиков).';
  const details = [
    personal,
    lost?.length && nameLost(lost),
    lostByRenewal.length > 0 && nameLostByRenewal(lostByRenewal),
  ];
  const message = [what, ...details].filter(Boolean).join('\n\n');
  return {
    title: 'Обновить закреп?',
    message: withCommunity(message, name),
    yes: lost ? 'Обновить' : 'Закрепить',
  };
}

/** The confirmation before a pin is replaced that others have changed since the user has seen it. */
export const createChangedQuestion = (lost: string[]): Question => ({
  title: 'Закреп уже изменили',
  message: joinSentences(
    'Пока вы его правили, во ВКонтакте его тоже изменили',
    lost.length > 0 && nameLost(lost),
    'Заменить вашим вариантом?',
  ),
  yes: 'Заменить',
  isDestructive: true,
});

/** The confirmation before renewals are switched on for a post that would lose something by them. */
export const createRenewalQuestion = (lost: string[]): Question => ({
  title: 'Включить авто-обновление?',
  message: nameLostByRenewal(lost),
  yes: 'Включить',
});

export const DELETE_CHANGED_QUESTION: Question = {
  title: 'Закреп уже изменили',
  message: 'Удалить вместе с новыми правками?',
  yes: 'Удалить',
  isDestructive: true,
};

export const createDeleteQuestion = (name: GroupName): Question => ({
  title: 'Удалить закреп?',
  message: withCommunity('Запись будет удалена со стены.', name),
  yes: 'Удалить',
  isDestructive: true,
});
