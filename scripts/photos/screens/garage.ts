import type { Page } from '@playwright/test';
import { inHours, inTown } from '../../../e2e/garageTab';
import { open, type Screen, scrollTo, type } from '../Screen';

/** Restarts the app without its persisted cache, while the service doesn't reply. */
const whileLoading = async (page: Page) => {
  await page.route(/\/api\/v1\/(?!settings)/, () => {});
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage)) {
      if (!key.includes('auth_session')) localStorage.removeItem(key);
    }
  });
  await page.reload();
};

const troubles = inTown([
  { post_text: 'Ярмарка', status: 'failed', scheduled_at: inHours(-3), fail_reason: 'Нет прав' },
  {
    post_text: 'Каток открыт',
    status: 'sent',
    sent_to: ['Город у моря'],
    publish_warning: 'Вышел без фото',
  },
]);

/** The demo account edits for this team. */
const teamGarage = ['Гараж', 'Выбрать группу гаража', 'Рецепты без спешки'];

export const garageScreens: Screen[] = [
  { name: 'garage-loading', steps: [whileLoading, 'Гараж'] },
  { name: 'garage-troubles', data: troubles, steps: ['Гараж'] },
  { name: 'garage-timer', steps: ['Гараж', open('С таймером')] },
  { name: 'garage-timer-foot', steps: ['Гараж', open('С таймером'), scrollTo('сбросить')] },
  { name: 'garage-pending', steps: ['Гараж', open('Без таймера')] },
  { name: 'garage-suggested', steps: ['Гараж', open('Предложенные')] },
  { name: 'garage-search', steps: ['Гараж', 'Поиск', type('Поиск по тексту', 'на')] },
  { name: 'garage-groups', steps: ['Гараж', 'Выбрать группу гаража'] },
  { name: 'garage-calendar', steps: ['Гараж', 'Показать календарём'] },
  { name: 'garage-calendar-week', steps: ['Гараж', 'Показать календарём', 'Неделя'] },
  { name: 'garage-calendar-side', steps: ['Гараж', 'Показать календарём'], landscape: true },
  { name: 'garage-trash', steps: ['Гараж', 'Корзина гаража'] },
  { name: 'garage-team', steps: [...teamGarage, open('Без таймера')] },
  { name: 'garage-team-timer', steps: [...teamGarage, open('С таймером')] },
  { name: 'garage-team-new', steps: [...teamGarage, 'Создать запись'] },
  { name: 'garage-new-group', steps: ['Гараж', 'Выбрать группу гаража', 'Все', 'Создать запись'] },
];
