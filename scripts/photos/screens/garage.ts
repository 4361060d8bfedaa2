import type { Page } from '@playwright/test';
import { inHours, inTown } from '../../../e2e/garageTab';
import { answer, button } from '../../../e2e/user';
import { COAST } from '../../../service/demo/communities';
import { fail, open, pause, restart, type Screen, scrollTo, type } from '../Screen';

const leaveWaiting = (page: Page) => page.route(/\/api\/v1\/(?!settings)/, () => {});

const troubles = inTown([
  {
    post_text: 'Салют',
    status: 'failed',
    fail_reason: "HTTPSConnectionPool(host='api.vk.com', port=443): Read timed out.",
  },
  { post_text: 'Ярмарка', status: 'failed', scheduled_at: inHours(-3), fail_reason: 'Нет прав' },
  {
    post_text: 'Каток открыт',
    status: 'sent',
    sent_to: ['Город у моря'],
    publish_warning: 'Вышел без фото',
  },
]);

const twoPosts = inTown([{ post_text: 'Каток открыт' }, { post_text: 'Ярмарка в субботу' }]);

const sendSlowly = async (page: Page) => {
  await page.route('**/send-now*', () => {});
  await button(page, 'Отправить').first().click();
  await answer(page, 'Отправить');
};

const hold = (page: Page) =>
  page
    .getByRole('button', { name: /^Город у моря/ })
    .last()
    .click({ delay: 700 });

/** The demo account edits for this team. */
const teamGarage = ['Гараж', 'Выбрать группу гаража', 'Рецепты без спешки'];

export const garageScreens: Screen[] = [
  { name: 'garage-loading', steps: [leaveWaiting, restart, 'Гараж'] },
  { name: 'garage-troubles', data: troubles, steps: ['Гараж'] },
  { name: 'garage-sending', data: twoPosts, steps: ['Гараж', open('Без таймера'), sendSlowly] },
  { name: 'garage-selected', data: twoPosts, steps: ['Гараж', open('Без таймера'), hold] },
  {
    name: 'garage-unread',
    steps: [fail('GET', '/vk/postponed', { status: 500 }), restart, 'Гараж', pause],
  },
  {
    name: 'garage-disconnected',
    data: inTown([{ post_text: 'Ярмарка', target_group: String(COAST) }]),
    steps: ['Гараж', open('Без таймера')],
  },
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
