import { quotedName } from '@/core/community/quotedName';
import type { SetupStatus } from '@/core/vkSetup/setupStatus';

export type SetupCardCopy = { title: string; line: string; button: string };

const KEYLESS = 'нет ключа: там не работают Сообщения, Модератор и Бот-секретарь.';

/** What the card says that asks to finish the VK connection. */
export function setupCardCopy({ step, groups, pending }: SetupStatus): SetupCardCopy | null {
  switch (step) {
    case 'personal_key':
      return {
        title: 'Войдите через ВКонтакте',
        line: groups
          ? 'Войдите через ВКонтакте, чтобы Razude снова публиковала.'
          : 'Без входа Razude не видит ваши сообщества и не может публиковать.',
        button: 'Войти через ВКонтакте',
      };
    case 'community':
      return {
        title: 'Осталось добавить сообщество',
        line: 'Без сообщества некуда публиковать.',
        button: 'Добавить сообщество',
      };
    case 'community_key':
      return {
        title: 'Осталось получить ключ сообщества',
        line:
          groups === 1
            ? `У сообщества ${quotedName(pending[0]?.display_name ?? '')} ${KEYLESS}`
            : `У ${pending.length} из ${groups} сообществ ${KEYLESS}`,
        button: 'Получить ключ сообщества',
      };
    case 'done':
      return null;
  }
}
