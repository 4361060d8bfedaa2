/*
 * Photographs the settings and what hangs below them: communities, publishing, AI, advertising
 * reports, tools, account and help. Nearly every path starts at "Ещё" and names each page on the
 * way. Functions stand where a label isn't enough, as for a switch, a long press or a field found
 * by its placeholder. Screens that need another state bring their own `data`, such as forty
 * communities or a different AI provider.
 */
import type { Page } from '@playwright/test';
import { KITCHEN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { communityKey } from '../../../service/vk/demoKeys';
import { down, fail, pause, restart, row, type Screen, townCard, type } from '../Screen';

/**
 * The delay is the time between pressing and letting go, so this is a hold of 700 milliseconds and
 * not a tap. A plain label in the steps couldn't express it. The button has to be on the screen
 * already, hence "Вход ВКонтакте" before it.
 */
const holdLog = (page: Page) =>
  page.getByRole('button', { name: 'Лог ошибок' }).click({ delay: 700 });

/**
 * Asks for the role as well as the name, so that the switch itself is pressed and not some text
 * with the same words. It works only after `townCard` has opened the community.
 */
const watermark = (page: Page) => page.getByRole('switch', { name: 'Водяной знак' }).click();

/**
 * Enough communities to make the list long. The index starts at 0, so the identifiers run from 500
 * to 539 while the names run from "Район 1" to "Район 40"; the identifiers differ, as entries of
 * one list must.
 */
const manyCommunities = connectedAccount({
  groups: Array.from({ length: 40 }, (_, index) => ({
    group_id: String(500 + index),
    display_name: `Район ${index + 1}: новости и афиша`,
  })),
});

/**
 * Order carries meaning in several of these. `settings-failed` sets the failure before `restart`,
 * so that the restarted app meets it. `settings-community-refused` enters the key of `KITCHEN` on
 * the card of the town, a key that belongs to another community. `settings-telegram` begins on the
 * first tab, where the field for links is, and so has no "Ещё".
 */
export const settingsScreens: Screen[] = [
  { name: 'settings', steps: ['Ещё'] },
  { name: 'settings-failed', steps: [fail('GET', '/settings'), restart, 'Ещё', pause] },
  { name: 'settings-trash', steps: ['Ещё', 'Корзина'] },
  { name: 'settings-communities', steps: ['Ещё', 'Сообщества VK'] },
  { name: 'settings-communities-many', data: manyCommunities, steps: ['Ещё', 'Сообщества VK'] },
  { name: 'settings-add', steps: ['Ещё', 'Сообщества VK', 'Добавить сообщество'] },
  { name: 'settings-community', steps: ['Ещё', 'Сообщества VK', townCard, 'Как получить ключ'] },
  {
    name: 'settings-community-refused',
    steps: [
      ...['Ещё', 'Сообщества VK', townCard],
      ...[type('Ключ сообщества', communityKey(KITCHEN)), 'Сохранить'],
    ],
  },
  {
    name: 'settings-watermark',
    steps: ['Ещё', 'Сообщества VK', townCard, watermark, down],
  },
  { name: 'settings-publishing', steps: ['Ещё', 'Публикация'] },
  {
    name: 'settings-publishing-links',
    steps: [
      'Ещё',
      'Публикация',
      (page) => page.getByRole('switch', { name: 'UTM-метки' }).click(),
      down,
    ],
  },
  { name: 'settings-garage', steps: ['Ещё', row('Гараж')] },
  { name: 'settings-ai', steps: ['Ещё', row('ИИ')] },
  {
    name: 'settings-ai-retired',
    data: connectedAccount({ ai_provider: 'groq', ai_api_key_groq: 'gsk' }),
    steps: ['Ещё', row('ИИ')],
  },
  { name: 'settings-ord', steps: ['Ещё', 'Маркировка рекламы (ОРД)'] },
  { name: 'ord-reports', steps: ['Ещё', 'ОРД-отчёты'] },
  { name: 'ord-report', steps: ['Ещё', 'ОРД-отчёты', 'Наборы для выпечки', down] },
  {
    name: 'ord-reports-none',
    data: connectedAccount({ ord_enabled: true }),
    steps: ['Ещё', 'ОРД-отчёты'],
  },
  { name: 'settings-tools', steps: ['Ещё', 'Инструменты'] },
  { name: 'settings-templates', steps: ['Ещё', 'Инструменты', 'Шаблоны'] },
  { name: 'settings-template', steps: ['Ещё', 'Инструменты', 'Шаблоны', 'Ищем дом'] },
  { name: 'settings-buttons', steps: ['Ещё', 'Инструменты', 'Кнопки под текстовым вводом'] },
  {
    name: 'settings-button',
    steps: ['Ещё', 'Инструменты', 'Кнопки под текстовым вводом', row('Вопрос')],
  },
  {
    name: 'settings-pairs',
    steps: ['Ещё', 'Инструменты', 'Кнопки под текстовым вводом', row('Замена')],
  },
  {
    name: 'settings-telegram',
    steps: [
      (page) => page.getByPlaceholder('Ссылка на пост VK или Telegram').fill('t.me/c/1/2'),
      'В Креатив',
      'Открыть',
    ],
  },
  { name: 'settings-legal', steps: ['Ещё', 'Правовая информация'] },
  { name: 'settings-notifications', steps: ['Ещё', 'Уведомления'] },
  { name: 'settings-account', steps: ['Ещё', 'Аккаунт'] },
  { name: 'settings-account-delete', steps: ['Ещё', 'Аккаунт', 'Удалить аккаунт'] },
  { name: 'settings-account-reset', steps: ['Ещё', 'Аккаунт', 'Сбросить ВК и сообщества'] },
  { name: 'settings-appearance', steps: ['Ещё', 'Оформление'] },
  { name: 'settings-vk', steps: ['Ещё', 'Вход ВКонтакте'] },
  { name: 'settings-server', steps: ['Ещё', 'Вход ВКонтакте', holdLog, down] },
  { name: 'support', steps: ['Ещё', 'Поддержка'] },
  { name: 'support-write', steps: ['Ещё', 'Поддержка', 'Написать в приложении'] },
  { name: 'help', steps: ['Ещё', 'Справка'] },
  {
    name: 'help-search',
    steps: ['Ещё', 'Справка', 'Поиск по справке', type('Поиск по справке', 'таймер')],
  },
];
