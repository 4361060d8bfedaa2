/*
 * Describes the photos of the first tab: the row of shortcuts, the offer of an update, the notes
 * and the sheets that add a shortcut. `fullRow` and the demo data decide what the screen has to
 * show, and the steps then scroll to it or open it. `offerUpdate` has to run first in its screen,
 * because it replaces an answer of the service and reloads the page.
 */
import type { Page } from '@playwright/test';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { demoData } from '../../../service/demo/demoAccount';
import { down, row, type Screen, scrollTo, type } from '../Screen';

const shortcut = (label: string, sort_order: number, shortcut_type = 'create_post') => ({
  shortcut_type,
  label,
  sort_order,
});

/**
 * `shortcuts` comes after the spread, so it wins over a field of that name in the account. The
 * orders run from 0 to 4 without gaps, and the first shortcut takes the default type,
 * `create_post`.
 */
const fullRow = {
  ...connectedAccount(),
  shortcuts: [
    shortcut('Создать пост', 0),
    shortcut('Пост из буфера', 1, 'clipboard_post'),
    shortcut('Опубликовать следующий', 2, 'publish_next'),
    shortcut('Сообщения', 3, 'community_messages'),
    shortcut('Город у моря', 4, 'switch_group'),
  ],
};

const listOfShortcuts = 'Настроить быстрые ярлыки';

/** The service knows of a newer version. */
async function offerUpdate(page: Page) {
  const changes = ['Первая вкладка', '• Быстрые ярлыки: пять дел в одно нажатие', '• Заметки'];
  // `home-update` looks for the text "Обновление v1.10.0", so a new `version` here needs the same
  // change in that step.
  const json = {
    version: '1.10.0',
    download_url: '/app/razude.apk',
    changelog: [
      { version: '1.10.0', changes },
      { version: '1.9.3', changes: ['• Исправлена отправка при слабой связи'] },
    ],
  };
  // The route must be in place before the reload, or the app would get its answer from elsewhere.
  // The last star lets the address carry a query.
  await page.route('**/app/version*', (route) => route.fulfill({ json }));
  await page.reload({ waitUntil: 'networkidle' });
}

const noteMenu = (page: Page) => page.getByLabel('Меню заметки').first().click();

export const homeScreens: Screen[] = [
  { name: 'home-shortcuts', data: fullRow, steps: [scrollTo('Быстрые действия')] },
  { name: 'home-update', steps: [offerUpdate, scrollTo('Обновление v1.10.0'), 'Что нового'] },
  { name: 'home-notes', data: demoData(), steps: [down, noteMenu] },
  { name: 'home-note-edit', data: demoData(), steps: [down, noteMenu, 'Редактировать'] },
  { name: 'shortcuts', data: fullRow, steps: [listOfShortcuts] },
  { name: 'shortcuts-none', data: connectedAccount(), steps: [listOfShortcuts] },
  { name: 'shortcut-type', steps: ['Добавить ярлык'] },
  { name: 'shortcut-link', steps: ['Добавить ярлык', row('Ссылка'), type('URL', 'example.com')] },
  { name: 'shortcut-group', steps: ['Добавить ярлык', row('Сообщество')] },
  { name: 'shortcut-template', steps: ['Добавить ярлык', row('Шаблон')] },
];
