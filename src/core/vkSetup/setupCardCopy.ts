import type { SetupStatus } from '@/core/vkSetup/setupStatus';
import { quoteName } from '../community/communityNames';

type SetupCardCopy = { title: string; line: string; button: string };

const KEYLESS = 'нет ключа: там не работают Сообщения, Модератор и Бот-секретарь.';

/** 21 and 101, but not 11. */
const endsInOne = (count: number) => count % 10 === 1 && count % 100 !== 11;

/** The texts of the card that asks the user to finish the VK connection. */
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
            ? `У сообщества ${quoteName(pending[0]?.display_name ?? '')} ${KEYLESS}`
            : `У ${pending.length} из ${groups} ${endsInOne(groups) ? 'сообщества' : 'сообществ'} ${KEYLESS}`,
        button: 'Получить ключ сообщества',
      };
    case 'done':
      return null;
  }
}
